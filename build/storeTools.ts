import type { Plugin } from 'vite'

/** Pinia can save its state as a file, for its developer tools. Nothing in the built app calls that, but only we can tell. */
export const withoutStoreTools = (): Plugin => ({
  name: 'without-store-tools',
  apply: 'build',
  transform: {
    filter: { id: /\/pinia\/dist\/pinia\.js$/ },
    handler: code => code.replace('const saveAs = !IS_CLIENT ?', 'const saveAs = true ?'),
  },
})
