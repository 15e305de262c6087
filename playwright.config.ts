import { defineConfig } from '@playwright/test'
import { existsSync } from 'node:fs'

const systemChromium = '/usr/bin/chromium-headless-shell'

/** Drives the built bundles; `tests/fixtures.ts` starts the servers. */
export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.spec.ts',
  globalSetup: './tests/build-samples.ts',
  fullyParallel: true,
  workers: 4,
  // Generous, since other work may keep the machine busy.
  timeout: 180_000,
  expect: { timeout: 60_000 },
  // What passes only at a later try is listed as flaky at the end: mend it. `--retries=0` shows it at once.
  retries: 2,
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    // A trace would film every test; ask for one with --trace on.
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: process.env.CHROMIUM ?? (existsSync(systemChromium) ? systemChromium : undefined) },
  },
})
