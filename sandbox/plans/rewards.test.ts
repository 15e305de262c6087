import dayjs from 'dayjs'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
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
import { entry, rule, type EntryRecord } from './rules'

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
  [
    '$2 each time after the first 3 per week',
    () => [rule('FixedEarning', 2), rule('MinRecordings', 3, 'week')],
    (done) => sum(weeks(done), (week) => 2 * Math.max(0, times(week) - 3)),
  ],
  ['$2 once per day', () => [rule('FixedEarning', 2), rule('MaxRecordings', 1, 'day')], (done) => 2 * days(done).length],
]

const days = (done: Done[]) => [...groupBy(done, (each) => each.day).values()]
const weeks = (done: Done[]) => [...groupBy(done, (each) => dateOf(each.day).startOf('week').valueOf()).values()]
/** What was typed and synced on one day tell of the same run. */
const times = (done: Done[]) => miles(done.map((each) => ({ ...each, miles: 1 })))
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

function beginAnew() {
  vi.setSystemTime(dateOf(0).toDate())
  recordsOf(member()).toReversed().forEach(dropRecord)
  Object.assign(accountOf(member()), { payments: [], split: { [payroll]: 100 } })
  member().EligibilityStart = '2020-01-01'
}

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  resetAll()
})
beforeEach(beginAnew)
afterAll(() => void vi.useRealTimers())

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
  for (let month = 1; month <= 20; month++) {
    beginAnew()
    planOf(member())!.IPATs = [entry(1, 3, units.mile, [...rules(), rule('GracePeriodDays', 7, 'day')])]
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

/** Reports of a mile each under these rules, and what they earn. */
function earnedBy(rules: Condition[], days: string[], more: EntryRecord[] = []) {
  planOf(member())!.IPATs = [entry(1, 3, units.mile, rules), ...more]
  const mile = [{ BaseUnitID: units.mile, Value: 1, Title: null }]
  return days.map((day) => addRecord(member(), activityTypeByID(3)!, `${day} 07:00:00`, mile, {}).BenefitAmount)
}

test.each<[string, Condition[], string[], number[]]>([
  [
    'at least 3 times per week',
    [rule('LinearEarning', 2), rule('MinRecordings', 3, 'week')],
    ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05'],
    [0, 0, 2, 2],
  ],
  [
    '$2 for 3 or more miles per month, at least 3 times',
    [rule('FixedEarning', 2), rule('Threshold', 3, 'month'), rule('MinRecordings', 4, 'month')],
    ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05', '2026-03-06'],
    [0, 0, 0, 2, 0],
  ],
  [
    'a year that restarts every July 1st',
    [rule('LinearEarning', 2), rule('MaxValue', 3, 'year', { ReferenceDate: '2024-07-01' })],
    ['2026-06-29', '2026-06-30', '2026-07-01', '2026-07-02'],
    [2, 1, 2, 1],
  ],
  [
    'a maximum of the 2nd quarter',
    [rule('LinearEarning', 2), rule('MaxValue', 1, '2nd quarter')],
    ['2026-03-31', '2026-04-01', '2026-06-30', '2026-07-01'],
    [2, 1, 0, 2],
  ],
  [
    'a maximum for somebody who joined in April',
    [rule('LinearEarning', 10), rule('MaxValueProRatedMonthlyByEmployeeStart', 12, 'year')],
    ['2026-05-01', '2026-05-02', '2027-01-01'],
    [9, 0, 10],
  ],
])('%s', (_, rules, days, earned) => {
  member().EligibilityStart = '2026-04-15'
  expect(earnedBy(rules, days)).toEqual(earned)
})

test('a requirement asks for its amounts, and one of the 1st quarter is met for the year', () => {
  const required = rule('Requirement', 1, '1st quarter')
  const walking = entry(2, 2, units.mile, [required, rule('Threshold', 10, 'month')])
  earnedBy([rule('LinearEarning', 2), required], ['2026-04-02'], [walking])
  const walk = (Value: number) =>
    addRecord(member(), activityTypeByID(2)!, '2026-02-02 07:00:00', [{ BaseUnitID: units.mile, Value, Title: null }], {})
  expect([2, 8].map((miles) => (walk(miles), earned()))).toEqual([0, 2])
})

test('what a requirement holds back uses up no maximum that others share, until it opens', () => {
  const [required, shared] = [rule('Requirement', 1, 'month'), rule('MaxValue', 5, 'month')]
  const cycling = entry(2, 4, units.mile, [rule('LinearEarning', 2), shared])
  const physical = entry(3, 8, units.time, [required])
  earnedBy([rule('LinearEarning', 2), required, shared], ['2026-03-02', '2026-03-03', '2026-03-04'], [cycling, physical])
  const report = (typeID: number, BaseUnitID: number) =>
    addRecord(member(), activityTypeByID(typeID)!, '2026-03-05 07:00:00', [{ BaseUnitID, Value: 1, Title: null }], {})
  const state = () => recordsOf(member()).map((each) => [each.BenefitAmount, each.LockedValue ?? 0])
  const held = [2, 2, 1].map((locked) => [0, locked])
  expect(state()).toEqual(held)
  const rides = [report(4, units.mile), report(4, units.mile)]
  expect(state()).toEqual([...held, [2, 0], [2, 0]])
  dropRecord(rides[0]!)
  expect(state()).toEqual([...held, [2, 0]])
  report(8, units.time)
  expect(state()).toEqual([
    [2, 0],
    [1, 0],
    [0, 0],
    [2, 0],
    [0, 0],
  ])
})

test('a year of steps that a phone sends again and again, while days grow and are paid, earns what it earns in one go', () => {
  const roll = dice(7)
  const steps = Array.from({ length: 364 }, () => 2000 + roll(12_000))
  const upload = (today: number, from: number) => {
    vi.setSystemTime(dateOf(today).toDate())
    const sofar = steps.slice(from, today).map((all, index) => {
      const isWhole = today - from - index > 9
      return {
        kind: 'Steps',
        start: dateOf(from + index)
          .startOf('day')
          .valueOf(),
        steps: isWhole ? all : Math.ceil(all / 2),
      }
    })
    takeReadings(member(), 'Health app', sofar)
  }
  const rules = [rule('StepEarningOverTime', 10, 'month', { SecondaryValue: 50_000 }), rule('MaxValue', 120, 'quarter')]
  planOf(member())!.IPATs = [entry(1, 5, units.step, rules)]
  for (let today = 7; today <= 378; today += 7) {
    upload(today, Math.max(0, today - 21))
    if (today % 28 === 0) payOut()
  }
  const bitByBit = earned()
  beginAnew()
  upload(378, 0)
  expect([bitByBit > 300, bitByBit]).toEqual([true, earned()])
})
