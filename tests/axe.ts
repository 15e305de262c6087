import type { Page } from '@playwright/test'
import type { RunOptions } from 'axe-core'
import axe from 'axe-core'

/**
 * What axe finds seriously wrong with the page, or a part of it, as it is drawn now, one line for each place. What comes while it
 * looks may still fade in, and then has too little contrast: faults count if a second look finds some, too.
 */
export async function seriousFaults(page: Page, part = 'html') {
  await page.evaluate(axe.source)
  const faults = await look(page, part)
  return faults.length ? look(page, part) : faults
}

async function look(page: Page, part: string) {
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
