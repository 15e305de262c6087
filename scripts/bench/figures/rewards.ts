/*
 * Measures how the rewards screens cope with long data. `planOf` and `yearOf` make replies of a
 * chosen size, and `timesToShow` serves them in place of the real ones and times each from its
 * arrival to its layout. The plan figure gives both times, the year figure their ratio.
 */
import type { Page } from 'playwright-core'
import type { EarningsDetails } from '#contract/MyBenefits'
import type { BenefitDetails } from '#contract/Plan'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

const ImageUrl = '/content/activities/47780f/directions_walk.svg'
const times = <T>(length: number, make: (index: number) => T) => Array.from({ length }, (_, index) => make(index))

/** Each entry earns by a rule of its own, under a daily maximum of its own. */
function planOf(entries: number): BenefitDetails {
  // Makes a condition that concerns a single activity type, `id`, so that no two entries share a
  // rule.
  const over = (id: number, ConditionID: number, ConditionOperatorID: number) => ({
    ConditionID,
    ConditionOperatorID,
    Value: 5,
    Timespan: 'day',
    PlanActivityTypeIDs: [id],
    ConditionGroupings: [{ PlanActivityTypeID: id }],
  })
  // The daily maximum of entry 7 has the condition id 1007, both in its own groupings and in
  // `MaxConditions`, while its earning rule has id 7. The two ranges stay apart up to 1,000
  // entries.
  return {
    ShortFormat: '$%s',
    EarningsPlanActivityTypes: times(entries, (id) => ({
      PlanActivityTypeID: id,
      ActivityTypeID: id,
      Type: `Activity ${id}`,
      ImageUrl,
      BenefitPerActivity: 1,
      ConditionGroupings: [over(id, 1000 + id, 1)],
    })),
    EarningsConditions: times(entries, (id) => over(id, id, 17)),
    MaxConditions: times(entries, (id) => over(id, 1000 + id, 1)),
  }
}

function yearOf(lines: number): { EarningsDetails: EarningsDetails } {
  const earned = { benefitAmount: 5, formattedBenefit: '$5.00' }
  const ipatDisplayInfo = { Type: 'Walking', ImageUrl }
  const conditionBreakdown = [
    { conditionOperatorID: 1, ipatDisplayInfo: [ipatDisplayInfo], ...earned, maxAmount: 60, formattedMaxBenefit: '$60.00' },
  ]
  // The lines are spread evenly over ten months: 300 give 30 a month, 30 give 3. A total that ten
  // doesn't divide would lose its remainder.
  const timespanBreakdown = times(10, (month) => ({
    forDate: `2024-${String(month + 1).padStart(2, '0')}-01`,
    timespan: 'month',
    ...earned,
    conditionBreakdown,
    activityBreakdown: times(lines / 10, () => ({ ipatDisplayInfo, formattedBaseUnitTotal: '3 miles', formattedBenefitAmount: '$1.00' })),
  }))
  return {
    EarningsDetails: { forDate: '2024-01-01', timespan: 'year', ...earned, hasActivities: true, conditionBreakdown, timespanBreakdown },
  }
}

/** Milliseconds from the arrival of a reply until what it brings is laid out: the middle of several rounds, for each payload in turn. */
async function timesToShow(page: Page, address: string, method: string, shown: string, payloads: object[]) {
  await signIn(page, 'member@example.com')
  // Runs anew in each page that loads, before the page's own scripts. The first time the element
  // has a height, it notes the time since the last matching reply ended; both clocks count from
  // the start of the same navigation. Later changes leave the value alone.
  await page.addInitScript(`new MutationObserver(() => {
    if (window.shownAfter || !document.querySelector('${shown}')?.offsetHeight) return
    window.shownAfter = performance.now() - performance.getEntriesByType('resource').findLast((each) => each.name.endsWith('${method}')).responseEnd
  }).observe(document, { childList: true, subtree: true, attributes: true })`)
  const rounds = payloads.map((): number[] => [])
  for (let round = 0; round < 9; round++) {
    for (const [index, payload] of payloads.entries()) {
      // Drops the route of the payload before, so that just the current one answers.
      await page.unrouteAll()
      await page.route(`**/${method}`, async (route) => {
        // The rest of the page has settled by then.
        await page.waitForTimeout(1000)
        await route.fulfill({ json: { success: true, IsAuthenticated: true, payload } })
      })
      // A full load clears `shownAfter` and what the app held in memory, so each round starts
      // alike.
      await page.goto(address)
      rounds[index]!.push(Number(await (await page.waitForFunction('window.shownAfter')).jsonValue()))
    }
  }
  // Index 4 of nine sorted times is the median. The results keep the order of the payloads, and
  // the cast expects two of them.
  return rounds.map((each) => each.sort((one, other) => one - other)[4]!) as [number, number]
}

export const figures: Figure[] = [
  [
    'Time to open a plan of 200 entries, and one of 10',
    async ({ phone }) => {
      const [long, short] = await timesToShow(await phone(), '/rewards/rewardsplan', 'BenefitDetails', '.benefit-row', [
        planOf(200),
        planOf(10),
      ])
      return `${long.toFixed(0)}, ${short.toFixed(0)} ms`
    },
  ],
  [
    'A year with 300 activity lines in closed months against one with 30',
    async ({ phone }) => {
      const [long, short] = await timesToShow(await phone(), '/rewards/earnings', 'EarningsDetails', '.earnings-row', [
        yearOf(300),
        yearOf(30),
      ])
      return `${(long / short).toFixed(2)} times`
    },
    '1.3 times',
  ],
]
