import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Condition } from '#contract/Plan'
import { takeReadings } from '../activities/healthReadings'
import { activityTypeByID } from '../data/activities'
import { addRecord, dropRecord, recordsOf, type ActivityRecord } from '../data/activityRecords'
import { accountOf, addPayment, balancesOf } from '../data/payouts'
import { payroll } from '../data/payoutTypes'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { resetAll } from '../server/state'
import { groupBy } from '../tools/groupBy'
import { sum } from './amounts'
import { entry, rule } from './rules'

/** What a member has done in a month, as they would tell it. */
interface Done {
  day: number
  miles: number
  bySync: boolean
  isLate: boolean
}

/** A member reads the sentence; the last column reckons from it alone. */
const sentences: [sentence: string, rules: () => Condition[], promised: (done: Done[]) => number][] = [
  ['$0.50 / mile', () => [rule('LinearEarning', 0.5)], (done) => miles(done) * 0.5],
  [
    '$0.50 / mile, $6 maximum per week',
    () => [rule('LinearEarning', 0.5), rule('MaxValue', 6, 'week')],
    (done) => sum(weeks(done), (week) => Math.min(6, miles(week) * 0.5)),
  ],
  [
    '$1 / mile after 20 miles per month',
    () => [rule('LinearEarning', 1), rule('Threshold', 20, 'month')],
    (done) => Math.max(0, miles(done) - 20),
  ],
  [
    '$20 for 15 or more miles per month',
    () => [rule('FixedEarning', 20), rule('Threshold', 15, 'month')],
    (done) => (miles(done) >= 15 ? 20 : 0),
  ],
  [
    '$10 for every 12 miles, $30 maximum per month',
    () => [rule('StepEarningOverTime', 10, 'month', { SecondaryValue: 12 }), rule('MaxValue', 30, 'month')],
    (done) => Math.min(30, 10 * Math.floor(miles(done) / 12)),
  ],
  ['$2 once per day', () => [rule('FixedEarning', 2), rule('MaxRecordings', 1, 'day')], (done) => 2 * days(done).length],
]

const days = (done: Done[]) => [...groupBy(done, (each) => each.day).values()]
const weeks = (done: Done[]) => [...groupBy(done, (each) => dateOf(each.day).startOf('week').valueOf()).values()]
/** What was typed and synced on one day tell of the same run. */
const miles = (done: Done[]) =>
  sum(days(done), (day) =>
    Math.max(
      ...[true, false].map((wanted) =>
        sum(
          day.filter((each) => each.bySync === wanted),
          (each) => each.miles,
        ),
      ),
    ),
  )

const member = () => personByEmail('fresh@example.com')!
const dateOf = (day: number) => dayjs('2026-03-01 07:00').add(day, 'day')
const earned = () => sum(recordsOf(member()), (each) => each.BenefitAmount)

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(dateOf(0).toDate())
  resetAll()
  member().EligibilityStart = '2020-01-01'
  accountOf(member()).split = { [payroll]: 100 }
})
afterEach(() => void vi.useRealTimers())

/** The same numbers in each run. */
function dice(seed: number) {
  return (sides: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % sides
  }
}

function payOut() {
  const Amount = balancesOf(member())[0]!.Balance
  if (Amount > 0)
    addPayment(member(), { EmployeePaymentID: 1, DisbursementTypeID: payroll, DisplayName: '', PaymentDate: '2026-03-01', Amount })
}

function sync({ day, miles }: Done) {
  const start = dateOf(day).valueOf()
  takeReadings(member(), 'Watch', [{ kind: 'Running', start, end: start + 1_800_000, meters: miles * 1609.344 }])
}

test.each(sentences)('%s: a month earns that, however it is reported, corrected and paid', (_, rules, promised) => {
  for (let month = 1; month <= 30; month++) {
    planOf(member())!.IPATs = [entry(1, 3, units.mile, [...rules(), rule('GracePeriodDays', 7, 'day')])]
    recordsOf(member()).toReversed().forEach(dropRecord)
    accountOf(member()).payments = []
    const [roll, typed, synced, story] = [dice(month), new Map<Done, ActivityRecord>(), [] as Done[], [] as string[]]
    const type = (day: number, miles: number, today: number) => {
      const properties = [{ BaseUnitID: units.mile, Value: miles, Title: null }]
      const record = addRecord(member(), activityTypeByID(3)!, dateOf(day).format('YYYY-MM-DD 00:00:00'), properties, {})
      typed.set({ day, miles, bySync: false, isLate: today - day > 7 }, record)
    }
    for (let today = 0; today < 28; today++) {
      vi.setSystemTime(dateOf(today).add(12, 'hour').toDate())
      const [what, miles] = [roll(8), 1 + roll(8)]
      story.push(`day ${today}: `)
      const tell = (text: string) => (story[today] += text)
      if (what < 3) {
        const day = Math.max(0, today - roll(12))
        type(day, miles, today)
        tell(`types ${miles} for day ${day}`)
      } else if (what < 5) {
        synced.push({ day: today, miles, bySync: true, isLate: false })
        sync(synced.at(-1)!)
        tell(`syncs ${miles}`)
      } else if (what === 5 && synced.length) {
        const grown = synced[roll(synced.length)]!
        grown.miles += miles
        sync(grown)
        tell(`day ${grown.day} grows to ${grown.miles}`)
      } else if (what === 6) {
        const [wrong, record] = [...typed].find(([{ day }, { Unpaid }]) => Unpaid && today - day <= 7) ?? []
        if (!record) continue
        dropRecord(record)
        typed.delete(wrong!)
        type(wrong!.day, wrong!.miles + miles, today)
        tell(`corrects day ${wrong!.day}, ${wrong!.miles} to ${wrong!.miles + miles}`)
      } else {
        payOut()
        tell('is paid')
      }
      const inTime = [...typed.keys(), ...synced].filter((each) => !each.isLate)
      expect(earned(), `month ${month}\n${story.join('\n')}`).toBeCloseTo(promised(inTime))
    }
  }
})
