/// <reference types="vant" />

declare module 'virtual:pages' {
  import type { Component } from 'vue'

  const pages: Record<string, () => Promise<{ default: Component }>>
  export default pages
}

declare module '@vant/touch-emulator'
