import type { Page } from 'playwright-core'
import { signIn } from '../../tests/sign-in'

const screens = ['app.dashboard', 'app.help', 'app.resources', 'app.addactivity'] as const

/** By how much the used memory grows from the 500th screen change to the 700th. */
export async function growth(page: Page) {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await page.waitForFunction(() => globalThis.kestrovastate)
  const devtools = await page.context().newCDPSession(page)
  const used = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize
  }
  await change(page, 500)
  const warm = await used()
  await change(page, 200)
  return (await used()) - warm
}

const change = (page: Page, times: number) =>
  page.evaluate(
    async ([names, count]) => {
      for (let turn = 0; turn < count; turn++) {
        await globalThis.kestrovastate!.go(names[turn % names.length]!)
        await new Promise((resolve) => setTimeout(resolve, 20))
      }
    },
    [screens, times] as const,
  )
