import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/install.mjs'

// `npm test` has built the app there before. Each run has a folder of its own, so that several can run at once.
const isBuilt = Boolean(process.env.TEST_OUTPUT)
const output = process.env.TEST_OUTPUT ??= mkdtempSync(`${tmpdir()}/roads-`)
const build = `vite build --mode test --outDir ${output}/app --bypass-lock`

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.test.ts',
  outputDir: `${output}/roads`,
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: '100%',
  // A busy machine is no failure.
  timeout: 120_000,
  expect: { timeout: 15_000 },
  webServer: {
    command: `${isBuilt ? '' : `${build} && `}vite preview --mode test --outDir ${output}/app --bypass-lock`,
    timeout: 300_000,
    wait: { stdout: /(?<app_address>http:\/\/localhost:\d+)/ },
  },
  use: {
    baseURL: process.env.APP_ADDRESS,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    // The app speaks China's time on any phone. When the roads begin, it is still the day before here.
    timezoneId: process.env.ZONE ?? 'America/New_York',
    reducedMotion: 'reduce',
    // Tracing every road is slow; `--trace on` gives one when it is needed.
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
})
