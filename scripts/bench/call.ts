import type { Page } from 'playwright-core'
import { build, type Rollup } from 'vite'
import { signInField } from './start'

declare global {
  interface Window {
    compareCosts(): Promise<number>
  }
}

/** What a call does before it travels, measured in the running app beside the signature alone. */
export async function costOfCall(page: Page) {
  const bundle = (await build({
    configFile: false,
    logLevel: 'error',
    define: { 'Environment.purpose': '"mobile"' },
    build: { write: false, copyPublicDir: false, rolldownOptions: { input: 'scripts/bench/in-page.ts', output: { format: 'iife' } } },
  })) as Rollup.RolldownOutput
  await page.goto('/')
  await signInField(page).waitFor()
  await page.addScriptTag({ content: bundle.output[0].code })
  return page.evaluate(() => window.compareCosts())
}
