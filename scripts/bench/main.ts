/*
 * Runs the benchmarks: starts a sandbox and one Chromium, then imports the chosen files of
 * `figures` in turn and prints a line for each figure. A measure gets `bench`, through which it
 * opens pages of a phone's or a desk's size. Files run one after another, each from a reset
 * sandbox.
 */
import { readdirSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { Sandbox } from '../../tests/sandbox'
import type { Bench, Figure } from './figure'

const sandbox = new Sandbox(Number(process.env.BENCH_PORT ?? 8190))
await sandbox.start()
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const bench: Bench = {
  phone: () => browser.newPage({ baseURL: `http://localhost:${sandbox.port}`, viewport: { width: 390, height: 844 } }),
  desk: () => browser.newPage({ baseURL: `http://localhost:${sandbox.port + 1}`, viewport: { width: 1280, height: 800 } }),
}

// `npm run bench -- core` measures one file of `figures` alone.
const asked = process.argv.slice(2)
const names = readdirSync(new URL('figures', import.meta.url)).map((file) => file.replace(/\.ts$/, ''))
try {
  for (const name of names.filter((each) => !asked.length || asked.includes(each))) {
    await fetch(`http://localhost:${sandbox.port}/sandbox/reset`, { method: 'POST' })
    const { figures } = (await import(`./figures/${name}.ts`)) as { figures: Figure[] }
    for (const [what, measure, budget] of figures) {
      console.log(`  ${what.padEnd(72)}${(await measure(bench)).padStart(12)}${budget ? `   (budget: ${budget})` : ''}`)
    }
    // `newPage` gives each page a context of its own, so closing the contexts also ends pages that
    // a measure left open.
    await Promise.all(browser.contexts().map((context) => context.close()))
  }
} finally {
  await browser.close()
  await sandbox.stop()
}
