import type { Page } from 'playwright-core'
import { signIn } from '../../tests/sign-in'
import { heapOf, type Heap } from './heap'

const screens = ['app.dashboard', 'app.help', 'app.resources', 'app.addactivity'] as const

/** By how much the app's own data grows in 200 screen changes, once warm. */
export async function growth(page: Page) {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await page.waitForFunction(() => globalThis.kestrovastate)
  await change(page, 500)
  const heaps = [await heapOf(page)]
  while (heaps.length < 3) {
    await change(page, 200)
    heaps.push(await heapOf(page))
  }
  const [warm, later, last] = heaps as [Heap, Heap, Heap]
  // What the app fails to free grows each time, while the engine enlarges its tables now and then.
  const more = (kind: keyof Heap) => Math.min(later[kind] - warm[kind], last[kind] - later[kind]).toFixed(2)
  return `${more('data')} MB; beside it ${more('code')} MB of compiled code, ${more('browser')} MB in the browser`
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
