import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { compileAhead, sharedChunks, shortPreloads } from './build/chunks.ts'
import { components } from './build/components.ts'
import { contentPolicy } from './build/contentPolicy.ts'
import { ownIcons } from './build/icons.ts'
import { floor, olderStyles, oldest, withoutLayers } from './build/olderBrowsers.ts'
import { pages } from './build/pages.ts'
import { rpx, vantStyles, viewHeight } from './build/rpx.ts'
import { quickSelectors } from './build/selectors.ts'
import { checkedSettings } from './build/settings.ts'
import { withoutStoreTools } from './build/storeTools.ts'
import { travelService } from './build/travelService.ts'
import { webPages } from './build/webPages.ts'

// The travel service on your desk speaks China's time, as the real one does.
process.env.TZ = 'Asia/Shanghai'

const preloads = shortPreloads()

export default defineConfig(({ mode }) => ({
  base: './',
  // Tests know nothing of this machine's settings.
  envDir: mode === 'test' ? false : undefined,
  plugins: [
    checkedSettings(),
    vue(),
    tailwindcss(),
    ownIcons(),
    pages(),
    compileAhead(),
    preloads.plugin,
    withoutStoreTools(),
    components(),
    floor(),
    contentPolicy(),
    travelService(),
  ],
  server: { watch: { ignored: ['**/.cache/**'] } },
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  // Found only when a page is opened, they would reload the app under the user's hands.
  optimizeDeps: { entries: ['index.html', 'src/**/*.vue'], include: ['vant/es'] },
  // Nothing here is written in the older style of components.
  define: { __VUE_OPTIONS_API__: false },
  css: { postcss: { plugins: [rpx(), viewHeight(), vantStyles(), quickSelectors(), withoutLayers(), olderStyles()] } },
  build: {
    target: oldest,
    rolldownOptions: {
      input: ['index.html', ...webPages],
      preserveEntrySignatures: false,
      output: {
        codeSplitting: { groups: [sharedChunks] },
        // A page's script names dozens of others, so these names are short.
        chunkFileNames: 'assets/[hash:7].js',
        entryFileNames: 'assets/[hash:7].js',
        hashCharacters: 'base36',
      },
    },
    // Older browsers would fetch the preload's substitute first.
    modulePreload: { polyfill: false, resolveDependencies: preloads.resolveDependencies },
    // Roads find a page's script by it.
    manifest: mode === 'test',
    reportCompressedSize: false,
  },
}))
