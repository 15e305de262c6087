import type { Page, Response } from 'playwright-core'
import { gzipSync } from 'node:zlib'

export const signInField = (page: Page) => page.getByLabel('Email or ID')

export async function bytesUpToSignIn(page: Page) {
  const files = new Map<string, Response>()
  const collect = (response: Response) => void files.set(response.url(), response)
  page.on('response', collect)
  await page.goto('/')
  await signInField(page).waitFor()
  page.off('response', collect)
  const code = [...files].filter(([url]) => /\/dist\/.+\.(js|css)$/.test(url))
  const sizes = await Promise.all(code.map(async ([, response]) => gzipSync(await response.body(), { level: 9 }).length))
  return sizes.reduce((sum, size) => sum + size, 0)
}

/** The middle one of five starts, each with an empty cache. */
export async function timeToSignIn(open: () => Promise<Page>) {
  const times: number[] = []
  for (let start = 0; start < 5; start++) {
    const page = await open()
    const devtools = await page.context().newCDPSession(page)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const before = performance.now()
    await page.goto('/', { waitUntil: 'commit' })
    await signInField(page).waitFor()
    times.push(performance.now() - before)
    await page.close()
  }
  return times.sort((one, other) => one - other)[2]!
}
