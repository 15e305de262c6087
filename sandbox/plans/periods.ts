import dayjs, { type Dayjs } from 'dayjs'
import type { PlanPeriod } from '#contract/MyBenefits'
import type { Condition } from '#contract/Plan'

/** What a rule says of its period. Without a timespan it is a year, without a reference date the calendar's. */
type Span = Partial<Pick<Condition, 'Timespan' | 'ReferenceDate'>>

const monthsOf = (timespan: string) => (timespan.includes('quarter') ? 3 : ({ '6 months': 6, month: 1 }[timespan] ?? 12))
const period = (start: Dayjs, end: Dayjs): PlanPeriod => ({ Start: start.format('YYYY-MM-DD'), End: end.format('YYYY-MM-DD') })

/** The reckoning asks for the same few periods thousands of times. */
const known = new Map<string, PlanPeriod>()

/** The day, week, month and so on that holds a date. Of a numbered quarter it is the one in that date's year. */
export function periodAround(date: string, { Timespan, ReferenceDate }: Span = {}): PlanPeriod {
  const key = `${date.slice(0, 10)} ${Timespan} ${ReferenceDate}`
  if (!known.has(key)) known.set(key, workOut(dayjs(date.slice(0, 10)), Timespan ?? 'year', ReferenceDate || '2000-01-01'))
  return known.get(key)!
}

function workOut(day: Dayjs, timespan: string, reference: string): PlanPeriod {
  if (timespan === 'day' || timespan === 'week') return period(day.startOf(timespan), day.startOf(timespan).add(1, timespan))
  const [number] = /^\d(?=\w+ quarter)/.exec(timespan) ?? []
  if (number) {
    const start = dayjs(workOut(day, 'year', reference).Start).add(3 * (Number(number) - 1), 'month')
    return period(start, start.add(3, 'month'))
  }
  const months = monthsOf(timespan)
  const passed = Math.floor(day.diff(reference, 'month', true) / months) * months
  return period(dayjs(reference).add(passed, 'month'), dayjs(reference).add(passed + months, 'month'))
}

const isWithin = (date: string, { Start, End }: PlanPeriod) => date >= Start && date < End

/** Whether a rule holds on a date. One for a numbered quarter doesn't for most of the year. */
export const holdsOn = (rule: Span, date: string) => isWithin(date, periodAround(date, rule))

export const within = <Dated extends { ActivityDate: string }>(records: Dated[], period: PlanPeriod) =>
  records.filter(({ ActivityDate }) => isWithin(ActivityDate, period))

export const daysAfter = (date: string, days: number) => dayjs(date).add(days, 'day').format('YYYY-MM-DD')
