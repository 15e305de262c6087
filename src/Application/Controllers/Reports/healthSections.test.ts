/*
 * Runs `healthSection` on small made-up cards and checks what a reader would see. The table of
 * cases compares the chart titles, in order, and the end of the message. The last test reads the
 * rows behind the second chart, where counts have become percentages.
 */
import { expect, test } from 'vitest'
import type { BiometricName, HealthCard } from '#contract/HealthCard'
import { healthSection } from './healthSections'

const look = { backgroundColor: '#fff', noDataMessage: 'Nothing.' }
/**
 * The list of values can stay empty, as `totalCount` alone decides whether a distribution is
 * drawn.
 */
const spread = (totalCount: number) => ({ ...look, totalCount, series: { data: [] }, xAxis: { categories: [] } })
const hidden = { ...look, noDisplay: true }
const series = [
  { name: 'Low', data: [2, null] },
  { name: 'High', data: [6, null] },
]
/**
 * Low 2 and High 6 make 8 in 2021, hence 25 and 75 percent below; 2022 has no value in either
 * series.
 */
const shown = { ...look, noDisplay: false, categories: ['2021', '2022'], series }

test.each<[BiometricName, HealthCard['chart'], HealthCard['chartOverTime'], string[], string?]>([
  ['BMI', { bmi: spread(0) }, { bmi: shown }, [], 'Check back soon!'],
  ['Body Fat Percentage', { body_fat_percentage: spread(8) }, { body_fat_percentage: hidden }, ['Body Fat %']],
  ['Gender', { gender: spread(0) }, { gender: shown }, [], 'Try expanding the date range!'],
  ['Gender', { gender: spread(8) }, { gender: hidden }, ['Gender']],
  [
    'Blood Pressure',
    { blood_pressure: spread(8), blood_pressure_bubble: spread(0) },
    { systolic: hidden, diastolic: shown },
    ['Blood Pressure', 'Diastolic Blood Pressure Over Time'],
    'Check back soon!',
  ],
])('%s shows the charts that have values (case %#)', (name, chart, chartOverTime, titles, ending) => {
  const { charts, message } = healthSection(name, { chart, chartOverTime }, { stacking: 'normal' })
  // Without a message this part is undefined, which matches a case that leaves `ending` out.
  expect([charts.map(({ title }) => title), message?.split('. ')[1]]).toEqual([titles, ending])
})

test('as percentages each year is a whole, and a gap stays one', () => {
  const { charts } = healthSection('LDL', { chart: { ldl: spread(8) }, chartOverTime: { ldl: shown } }, { stacking: 'percent' })
  expect(charts[1]!.config.table.rows).toEqual([
    ['2021', 25, 75],
    ['2022', '', ''],
  ])
})
