import type { Page } from 'playwright-core'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

const heavierCards = /\/(recommendations|earnings|requirements)_card-/

/** Milliseconds from the request of the dashboard until its first card can be read; `plain` leaves out the heavier cards, code and calls. */
async function timeToFirstCard(page: Page, plain: boolean) {
  await signIn(page, 'member@example.com')
  // Both kinds of run pass through the route, which takes time by itself.
  await page.route(heavierCards, (route) => (plain ? undefined : route.continue()))
  await page.addInitScript(`new MutationObserver(() => {
    if (document.querySelector('.dashboard-card h2')?.checkVisibility()) window.cardAt ??= performance.now()
  }).observe(document, { childList: true, subtree: true, attributes: true })`)
  // The very first start makes the device's key.
  for (let start = 0; start < 2; start++) {
    await page.goto('/dashboard/', { waitUntil: 'commit' })
    await page.waitForFunction('window.cardAt')
  }
  const time = await page.evaluate<number>('cardAt')
  await page.context().close()
  return time
}

const middle = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1]!.toFixed(0)

export const figures: Figure[] = [
  [
    "The phone's first card, with all cards and with the plain ones",
    async ({ phone }) => {
      const [all, plain]: [number[], number[]] = [[], []]
      for (let start = 0; start < 9; start++) {
        all.push(await timeToFirstCard(await phone(), false))
        plain.push(await timeToFirstCard(await phone(), true))
      }
      return `${middle(all)} ms, ${middle(plain)} ms`
    },
  ],
]
