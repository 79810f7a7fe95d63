/*
 * Runs the page tests in a phone-sized touch browser against a preview of a folder built
 * beforehand. Browser, port and folder come from the environment, so whatever starts it must set
 * them.
 */
import { defineConfig } from '@playwright/test'

const { CHROMIUM, PORT, APP_FOLDER } = process.env

export default defineConfig({
  testDir: 'tests/pages',
  testMatch: '**/*.test.ts',
  outputDir: `test-results/${PORT}`,
  fullyParallel: true,
  workers: 4,
  timeout: 90_000,
  expect: { timeout: 7000 },
  reporter: 'dot',
  use: {
    baseURL: `http://localhost:${PORT}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: CHROMIUM },
  },
  webServer: { command: `npx vite preview --bypass-lock --outDir ${APP_FOLDER}`, port: Number(PORT) },
})
