import { chromium } from 'playwright-core'
import { Sandbox } from '../../tests/sandbox'
import { costOfCall } from './call'
import { rowElements } from './list'
import { growth } from './memory'
import { bytesUpToSignIn, timeToSignIn } from './start'

const sandbox = new Sandbox(Number(process.env.BENCH_PORT ?? 8190))
await sandbox.start()
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const phone = () => browser.newPage({ baseURL: `http://localhost:${sandbox.port}`, viewport: { width: 390, height: 844 } })

const figures: [what: string, measure: () => Promise<string>, budget?: string][] = [
  ['Scripts and styles up to the sign-in screen, compressed', async () => `${((await bytesUpToSignIn(await phone())) / 1000).toFixed(0)} kB`, '180 kB'],
  ['Time to it with the processor slowed four times', async () => `${((await timeToSignIn(phone)) / 1000).toFixed(1)} s`],
  ["A call's own cost against its bare signature", async () => `${(await costOfCall(await phone())).toFixed(2)} times`, '1.5 times'],
  ['Row elements on the page in a list of 10,000', async () => String(await rowElements(await phone())), '150'],
  ['Memory that 200 screen changes leave, once warm', async () => `${((await growth(await phone())) / 1e6).toFixed(1)} MB`, 'none'],
]
for (const [what, measure, budget] of figures) {
  console.log(`  ${what.padEnd(60)}${(await measure()).padStart(12)}${budget ? `   (budget: ${budget})` : ''}`)
}
await browser.close()
await sandbox.stop()
