import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/install.mjs'

// `npm test` has built the app before.
const build = process.env.IS_BUILT ? '' : 'vite build --mode test && '

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.test.ts',
  outputDir: '.cache/roads',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: '100%',
  // A busy machine is no failure.
  expect: { timeout: 10_000 },
  webServer: {
    command: `${build}vite preview --mode test --bypass-lock`,
    env: { TZ: 'Asia/Shanghai' },
    wait: { stdout: /(?<app_address>http:\/\/localhost:\d+)/ },
  },
  use: {
    baseURL: process.env.APP_ADDRESS,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    reducedMotion: 'reduce',
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
})
