import type { EChartsOption } from 'echarts'
import type { ChartConfig } from '#app/Directives/SurveyChart/chartConfig'
import type { PlainChart } from '#contract/Reports'
import { chartFileName } from './reportChart'

/** For the parts of a whole. The first of them may be the best or the worst, so none is green or red. */
export const partColors = ['#12689a', '#7cc4f0', '#f0d43a', '#c77700', '#6a3fb5', '#c9c2b8', '#55635a', '#f29cc0', '#1fb5a0']

/** A legend that may need two lines stands below the plot. */
export const legendBelow = { bottom: 0, left: 'center', itemWidth: 14, selectedMode: false } as const
export const plotAbove = (room: number) => ({
  left: 8,
  right: 16,
  top: 28,
  bottom: room,
  outerBounds: { left: 0, right: 0, top: 0, bottom: room },
})

/** Draws a chart that is given as data. Its texts are only ever values, never patterns or markup. */
export function plainChart(chart: PlainChart, name: string): ChartConfig {
  const { kind, categories, series, suffix = '' } = chart
  const write = (value: unknown) => (typeof value === 'number' ? value.toLocaleString('en-US') + suffix : '–')
  return {
    option: kind === 'pie' ? pie(chart, write) : onAxes(chart, write),
    table: {
      headers: ['Category', ...series.map(({ name }) => (suffix ? `${name} (${suffix})` : name))],
      rows: categories.map((category, index) => [category, ...series.map(({ data }) => data[index] ?? '')]),
    },
    height: kind === 'bar' ? Math.max(320, 64 + categories.length * 36) : undefined,
    fileName: chartFileName(name),
  }
}

type Write = (value: unknown) => string

function pie({ categories, series: [first] }: PlainChart, write: Write): EChartsOption {
  const data = categories.map((name, index) => ({ name, value: first?.data[index] ?? 0 })).filter(({ value }) => value)
  return {
    color: partColors,
    tooltip: { valueFormatter: write },
    series: [
      { type: 'pie', radius: '68%', data, label: { formatter: ({ name, value }) => `${name}: ${write(value)}`, overflow: 'break' } },
    ],
  }
}

function onAxes({ kind, categories, series, suffix }: PlainChart, write: Write): EChartsOption {
  const isCount = kind === 'column' || kind === 'bar'
  const hasLegend = !isCount && series.length > 1
  const values = { type: 'value', minInterval: 1, max: suffix === '%' ? 100 : undefined, axisLabel: { formatter: write } } as const
  // Each answer has to be named, while some months may go without.
  const width = kind === 'bar' ? 140 : Math.max(40, 320 / categories.length)
  const names = {
    type: 'category' as const,
    data: categories,
    axisLabel: isCount ? { interval: 0, width, overflow: 'break' as const, fontSize: 11, lineHeight: 14 } : { hideOverlap: true },
  }
  const label = {
    show: true,
    position: kind === 'bar' ? 'right' : 'top',
    formatter: ({ value }: { value: unknown }) => write(value),
  } as const
  return {
    ...(hasLegend && { color: partColors }),
    grid: { ...plotAbove(hasLegend ? 56 : 8), ...(kind === 'bar' && { top: 8, right: 48 }) },
    legend: { ...legendBelow, show: hasLegend },
    tooltip: { trigger: 'axis', valueFormatter: write },
    ...(kind === 'bar' ? { xAxis: values, yAxis: { ...names, inverse: true } } : { xAxis: names, yAxis: values }),
    series: series.map(({ name, data }) =>
      kind === 'line'
        ? { name, data, type: 'line', symbol: 'circle', symbolSize: 7 }
        : { name, data, type: 'bar', barMaxWidth: 64, ...(isCount ? { label } : { stack: 'all' }) },
    ),
  }
}
