import type { PeriodPattern, ReportSeries } from '#contract/Reports'
import { sum } from '../plans/amounts'
import { groupBy } from '../tools/groupBy'
import type { DayRange } from './filter'

const msInDay = 86_400_000

/** The days before a year's first Sunday are its week 00. */
function weekOf(day: string) {
  const date = new Date(Date.parse(day))
  const daysBefore = (date.getTime() - Date.parse(`${day.slice(0, 4)}-01-01`)) / msInDay
  return String(Math.floor((daysBefore + 7 - date.getUTCDay()) / 7)).padStart(2, '0')
}

const labels: Record<PeriodPattern, (day: string) => string> = {
  '%Y': (day) => day.slice(0, 4),
  '%Y-%m': (day) => day.slice(0, 7),
  '%Y-%U': (day) => `${day.slice(0, 4)}-${weekOf(day)}`,
  '%Y-%m-%d': (day) => day,
}

export const isPeriodPattern = (pattern: string) => Object.hasOwn(labels, pattern)

/** The label of the period in which a day or a moment lies. */
export const periodOf = (date: string, pattern: PeriodPattern) => labels[pattern](date.slice(0, 10))

/** The labels of all periods that a range touches, in order. */
export function periodsIn({ start, end }: DayRange, pattern: PeriodPattern) {
  const periods = new Set<string>()
  for (let time = Date.parse(start.slice(0, 10)); time <= Date.parse(end.slice(0, 10)); time += msInDay)
    periods.add(periodOf(new Date(time).toISOString(), pattern))
  return [...periods]
}

/** Something that a chart counts: when, in which series, and how much. */
export interface Entry {
  date: string
  name: string
  amount: number
}

/** One series for each name, the largest first, with a sum for each of the periods. */
export function seriesOf(entries: Entry[], periods: string[], pattern: PeriodPattern): ReportSeries[] {
  const amountOf = (some: Entry[] = []) => sum(some, (each) => each.amount)
  return [...groupBy(entries, (each) => each.name)]
    .sort(([, one], [, other]) => amountOf(other) - amountOf(one))
    .map(([name, own]) => {
      const byPeriod = groupBy(own, (each) => periodOf(each.date, pattern))
      return { name, data: periods.map((period) => amountOf(byPeriod.get(period))) }
    })
}
