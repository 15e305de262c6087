/*
 * Makes up report data for a range of days, computed by formula so that the same dates give the
 * same figures.
 */
import dayjs from 'dayjs'
import { ok, type Answers } from '../server/answers'

const kinds = [
  'Walking',
  'Running',
  'Cycling',
  'Swimming',
  'Gym Visit',
  'Class Pass',
  'Yoga',
  'Rowing',
  'Hiking',
  'Dancing',
  'Health Check',
  'Volunteering',
]

export const answers: Answers = {
  'Samples\\GetReport'({ start, end }) {
    // Both ends count: the same day twice gives 1 day, and an end before the start gives none.
    const days = Array.from({ length: Math.max(0, dayjs(end).diff(start, 'day') + 1) }, (_, index) => dayjs(start).add(index, 'day'))
    const Categories = [...new Set(days.map((day) => day.format('YYYY-MM')))].slice(-6)
    // For seed 1, month index 2 and step 2.5: 7 + 2 * 4 = 15, 15 % 11 = 4, and (1 + 4) * 2.5 =
    // 12.5.
    const figures = (seed: number, step: number) => Categories.map((_, month) => (1 + ((seed * 7 + month * (seed + 3)) % 11)) * step)
    const Series = [
      ...kinds.map((name, index) => ({ name, unit: 'Dollars', format: '${value}', data: figures(index, 2.5) })),
      ...kinds.slice(0, 3).map((name, index) => ({ name, unit: 'Points', format: '{value} pts', data: figures(index, 50) })),
    ]
    return ok({ days: days.map((day) => ({ Day: day.format('YYYY-MM-DD'), Walks: day.date() % 9 })), rewards: { Categories, Series } })
  },
}
