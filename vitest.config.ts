import { defineConfig } from 'vitest/config'

process.env.TZ = 'Asia/Shanghai'

/** Logic runs without a browser, so it needs none of the build's plugins. */
export default defineConfig({
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  envDir: false,
  cacheDir: '.cache/vitest',
  test: {
    include: ['{src,service,build,scripts}/**/*.test.{ts,mjs}'],
    isolate: false,
    setupFiles: ['scripts/beforeTestFile.mjs'],
    restoreMocks: true,
    unstubGlobals: true,
    // A busy machine is no failure.
    testTimeout: 20_000,
  },
})
