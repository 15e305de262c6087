import type { Page, Response } from 'playwright-core'
import { gzipSync } from 'node:zlib'
import { buildEmptyPage } from './empty-page'

export const signInField = (page: Page) => page.getByLabel('Email or ID')

export async function bytesUpToSignIn(page: Page) {
  const files = new Map<string, Response>()
  const collect = (response: Response) => void files.set(response.url(), response)
  page.on('response', collect)
  await page.goto('/')
  await signInField(page).waitFor()
  page.off('response', collect)
  const code = [...files].filter(([url]) => /\/dist\/.+\.(js|css|json)$/.test(url))
  const sizes = await Promise.all(code.map(async ([, response]) => gzipSync(await response.body(), { level: 9 }).length))
  return sizes.reduce((sum, size) => sum + size, 0)
}

/** Milliseconds from the request of a page until its field can be typed in, with an empty cache and the processor slowed four times. */
async function timeToField(page: Page, address: string) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript(`new MutationObserver(() => {
    if (document.querySelector('#app input') && !document.querySelector('#startmask, dialog[open]')) window.fieldAt ??= performance.now()
  }).observe(document, { childList: true, subtree: true })`)
  await page.goto(address, { waitUntil: 'commit' })
  const time = await (await page.waitForFunction('window.fieldAt', null, { polling: 250 })).jsonValue()
  await page.context().close()
  return Number(time)
}

/** What a device has stored from an earlier start: its own key, and then a handle behind which nobody is signed in. */
type Stored = ('local-key' | 'cookies')[]

async function withStored(open: () => Promise<Page>, names: Stored) {
  const first = await open()
  await first.goto('/')
  await signInField(first).waitFor()
  const stored = await first.evaluate((names) => Object.fromEntries(names.map((name) => [name, localStorage.getItem(name)!])), names)
  await first.context().close()
  return async () => {
    const page = await open()
    await page.addInitScript((stored) => Object.assign(localStorage, stored), stored)
    return page
  }
}

const starts = 21

/** The middle ratio of starts side by side, so that other work on the machine weighs on both pages. Of few starts it swings by a tenth. */
export async function startAgainstEmptyPage(openFresh: () => Promise<Page>, stored: Stored) {
  const empty = await buildEmptyPage()
  const open = await withStored(openFresh, stored)
  const ratios: number[] = []
  for (let start = 0; start < starts; start++)
    ratios.push((await timeToField(await open(), '/')) / (await timeToField(await open(), empty)))
  return ratios.sort((one, other) => one - other)[starts >> 1]!
}
