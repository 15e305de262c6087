/*
 * Times two screens of the challenge editor, each with a small and a large challenge. Both figures
 * go through `ratio`, which signs in once, measures small and large by turns in the same page and
 * compares the medians. The clock runs inside the browser, so the messages between the test
 * process and the page don't count.
 */
import type { Page } from 'playwright-core'
import { challenges } from '../../../sandbox/data/challenges'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

/** From a click until all of these are drawn. */
async function timeUntil(pressed: HTMLElement, selectors: string[]) {
  const start = performance.now()
  pressed.click()
  // Looks once a frame. Without the wait, the loop would hold the thread and the page could never
  // draw what it waits for.
  while (!selectors.every((each) => document.querySelector(each))) await new Promise((resolve) => requestAnimationFrame(resolve))
  return performance.now() - start
}

async function openEditor(page: Page, name: string) {
  await page.goto(`/my-challenges/${challenges.current.find((each) => each.Name === name)!.ChallengeIDLong}`)
  return page.getByRole('link', { name: 'Edit Challenge' }).evaluate(timeUntil, ['.planbuilder input', '.challenge-participants .ag-row'])
}

async function enterRules(page: Page, name: string) {
  await page.goto('/my-challenges/new')
  await page.getByRole('group', { name }).click()
  await page.getByRole('region', { name: 'Preview' }).waitFor()
  return page.getByRole('button', { name: 'Use this template' }).evaluate(timeUntil, ['.planbuilder input'])
}

async function ratio(page: Page, time: typeof openEditor, small: string, large: string) {
  await signIn(page, 'admin@example.com')
  const [few, many]: [number[], number[]] = [[], []]
  for (let round = 0; round < 5; round++) {
    few.push(await time(page, small))
    many.push(await time(page, large))
  }
  // Index 2 of five sorted times is the median. The ratio is taken from the rounded values: 300 ms
  // and 200 ms give 1.50 times.
  const [slow, quick] = [many, few].map((times) => Math.round(times.sort((one, other) => one - other)[2]!)) as [number, number]
  return `${slow} ms, ${quick} ms: ${(slow / quick).toFixed(2)} times`
}

export const figures: Figure[] = [
  ['Opening the editor with 300 teams against 4', async ({ desk }) => ratio(await desk(), openEditor, 'Step It Up', 'All Plants Cup')],
  [
    "The wizard's rules with 12 periods against one",
    async ({ desk }) => ratio(await desk(), enterRules, 'Walking Month', 'Twelve Calm Weeks'),
  ],
]
