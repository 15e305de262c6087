import type { Page } from '@playwright/test'
import type { RunOptions } from 'axe-core'
import axe from 'axe-core'

/** What axe finds seriously wrong with the page, or a part of it, as it is drawn now, one line for each place. */
export async function seriousFaults(page: Page, part = 'html') {
  await page.evaluate(axe.source)
  // A screen that is still fading in has too little contrast.
  await page.evaluate(async () => {
    const ends = document
      .getAnimations()
      .filter((each) => each.playState === 'running' && Number.isFinite(each.effect?.getComputedTiming().endTime))
    await Promise.allSettled(ends.map((each) => each.finished))
  })
  const { violations } = await page.evaluate(([part, options]) => window.axe.run(part, options), [
    part,
    { resultTypes: ['violations'] } satisfies RunOptions,
  ] as const)
  const serious = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical')
  return serious.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`))
}

declare global {
  interface Window {
    axe: typeof axe
  }
}
