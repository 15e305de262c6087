/*
 * Checks `reportChart` by the option and the table it returns, without drawing anything. The first
 * test mixes two units, to see that stacks, axes and totals stay apart while a name looks the same
 * in both. The second has more series than a palette easily tells apart, drawn as lines.
 */
import type { BarSeriesOption } from 'echarts'
import { expect, test } from 'vitest'
import { reportChart } from './reportChart'

/**
 * Yoga has no format of its own and shares that of Walking, the first series in Dollars.
 */
const rewards = {
  Categories: ['2026-01', '2026-02'],
  Series: [
    { name: 'Walking', unit: 'Dollars', format: '${value}', data: [0.1, null] },
    { name: 'Walking', unit: 'Points', data: [1500, 20] },
    { name: 'Yoga', unit: 'Dollars', data: [0.2, 5] },
  ],
}

// Added as they are, 0.1 and 0.2 would give 0.30000000000000004. Points have one series, so the
// table has no total for them.
test('each unit has a stack, an axis and totals of its own; a name keeps its colour in all', () => {
  const { option, table } = reportChart(rewards, { name: 'Rewards' })
  expect(table).toEqual({
    headers: ['Category', 'Walking (Dollars)', 'Yoga (Dollars)', 'Total (Dollars)', 'Walking (Points)'],
    rows: [
      ['2026-01', 0.1, 0.2, 0.3, 1500],
      ['2026-02', '', 5, 5, 20],
    ],
  })
  // The series come unit by unit, the totals last in each; the chart has them for Points too.
  const [walkingDollars, yoga, dollars, walkingPoints, points] = option.series as BarSeriesOption[]
  const firstTotal = (totals?: BarSeriesOption) => (totals!.label!.formatter as (at: object) => string)({ dataIndex: 0 })
  expect([firstTotal(dollars), firstTotal(points)]).toEqual(['$0.30', '1,500'])
  expect(yoga).toMatchObject({ stack: walkingDollars!.stack, yAxisIndex: 0 })
  expect(walkingPoints).toMatchObject({ itemStyle: walkingDollars!.itemStyle, yAxisIndex: 1 })
  expect(walkingPoints!.stack).not.toBe(yoga!.stack)
})

test('no two of twenty series look alike, and lines are not added up', () => {
  const Series = Array.from({ length: 20 }, (_, index) => ({ name: `Type ${index}`, data: [index] }))
  const { option, table } = reportChart({ Categories: ['2026'], Series }, { name: 'Steps', lines: true })
  expect(new Set((option.series as BarSeriesOption[]).map(({ itemStyle }) => JSON.stringify(itemStyle))).size).toBe(20)
  expect(table.headers).not.toContain('Total')
})
