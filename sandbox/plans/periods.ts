import dayjs, { type Dayjs } from 'dayjs'
import type { PlanPeriod } from '#contract/MyBenefits'

const monthsOf = (timespan: string) => (timespan.includes('quarter') ? 3 : ({ '6 months': 6, month: 1 }[timespan] ?? 12))
const period = (start: Dayjs, end: Dayjs): PlanPeriod => ({ Start: start.format('YYYY-MM-DD'), End: end.format('YYYY-MM-DD') })

/** The reckoning asks for the same few periods thousands of times. */
const known = new Map<string, PlanPeriod>()

/** The day, week, month and so on that holds a date. The sandbox's plans follow the calendar; without a timespan, its year. */
export function periodAround(date: string, timespan?: string | null): PlanPeriod {
  const key = `${date.slice(0, 10)} ${timespan}`
  if (!known.has(key)) known.set(key, workOut(dayjs(date), timespan))
  return known.get(key)!
}

function workOut(day: Dayjs, timespan?: string | null) {
  if (timespan === 'day' || timespan === 'week') return period(day.startOf(timespan), day.startOf(timespan).add(1, timespan))
  const months = monthsOf(timespan ?? '')
  const start = day.startOf('month').subtract(day.month() % months, 'month')
  return period(start, start.add(months, 'month'))
}

export const within = <Dated extends { ActivityDate: string }>(records: Dated[], { Start, End }: PlanPeriod) =>
  records.filter(({ ActivityDate }) => ActivityDate >= Start && ActivityDate < End)

export const daysAfter = (date: string, days: number) => dayjs(date).add(days, 'day').format('YYYY-MM-DD')
