/*
 * Compares how long a large and a small challenge take to open for the same member. The two are
 * measured by turns in one page, so that a slow spell of the machine touches both, and the medians
 * are divided.
 */
import type { Page } from 'playwright-core'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

/** From the tap in the list until the bars and the rows of the standings are there, with nothing cached. */
async function timeToOpen(page: Page, name: string) {
  await page.goto('/my-challenges')
  const link = await page.getByRole('link', { name }).elementHandle()
  return link!.evaluate(async (link: HTMLElement) => {
    const start = performance.now()
    link.click()
    while (!document.querySelector('[role=progressbar]') || !document.querySelector('.ag-row')) {
      const tab = [...document.querySelectorAll<HTMLElement>('[role=tab][aria-selected=false]')].find(
        (each) => each.textContent === 'Leaderboard',
      )
      // The rows may sit behind the Leaderboard tab, so it is pressed as soon as it exists and
      // isn't selected.
      tab?.click()
      await new Promise((resolve) => requestAnimationFrame(resolve))
    }
    return performance.now() - start
  })
}

/**
 * Sorts the given array in place; of seven times it takes index 3.
 */
const median = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1]!

async function crowdAgainstHandful(page: Page) {
  await signIn(page, 'crowd@example.com')
  const [few, many]: [number[], number[]] = [[], []]
  for (let round = 0; round < 7; round++) {
    few.push(await timeToOpen(page, 'Twenty Walk'))
    many.push(await timeToOpen(page, 'Two Thousand Walk'))
  }
  return `${(median(many) / median(few)).toFixed(2)} times`
}

export const figures: Figure[] = [
  ['Opening a challenge of 2,000 against one of 20', async ({ phone }) => crowdAgainstHandful(await phone()), '1.5 times'],
]
