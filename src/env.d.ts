/// <reference types="vant" />

declare module 'virtual:firstPages' {
  import type { Component } from 'vue'

  export const firstPages: Record<string, { default: Component }>
  export const homes: Record<string, () => Promise<{ default: Component }>>
}

declare module 'virtual:pages' {
  import type { Component } from 'vue'

  const pages: Record<string, () => Promise<{ default: Component }>>
  export default pages
}
