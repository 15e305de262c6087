/*
 * Turns a report's figures into an ECharts option, a table and the size they need. The series are
 * first grouped by unit, and each unit brings the totals and the writer that its axis, labels and
 * tooltips share. Names are collected across the units, so that a name has one legend entry and
 * one look wherever it occurs. The table takes the bare numbers, not the written ones. With
 * `lines` the totals are left out of both chart and table.
 */
import type { BarSeriesOption, EChartsOption, SeriesOption } from 'echarts'
import { seriesColors, type ChartConfig } from '#app/Directives/SurveyChart/chartConfig'
import type { ReportChartData, ReportSeries } from '#contract/Reports'
import { root } from '#framework/root'

export interface ReportChartSettings {
  /** Names the downloaded files, behind the brand's name. */
  name: string
  /** Lines in place of stacked columns. */
  lines?: boolean
  /** Columns show their totals alone. */
  noLabels?: boolean
  /** How a value is written where its series doesn't say, as in "${value}". */
  format?: string
}

/** The series that count the same thing, and so may be added up. */
interface Unit {
  /**
   * Empty for the series that name no unit; they form a group together.
   */
  name: string
  series: ReportSeries[]
  /**
   * One for each category, in the same order. A null counts as 0, and 0.1 and 0.2 are added as 10
   * and 20 hundredths to give 0.3.
   */
  totals: number[]
  /**
   * Gives an empty text for whatever isn't a number, which the labels of the totals rely on.
   */
  write(value: unknown): string
}

/**
 * Widths are estimated from the number of characters, as no text is measured here.
 */
const letterWidth = 6.5
const longestLegend = 170
/** A segment below this share of the highest column has no room for a label. */
const leastLabelled = 0.05

/**
 * While there is no brand name the file is called by `name` alone, without a leading space.
 */
export const chartFileName = (name: string) => [root.RootData?.Branding?.Name, name].filter(Boolean).join(' ')

/** A report's figures as stacked columns with their totals, or as lines. */
export function reportChart({ Categories, Series }: ReportChartData, settings: ReportChartSettings): ChartConfig {
  const { name, lines, noLabels, format = '{value}' } = settings
  const units = unitsOf(Series, Categories, format)
  const names = [...new Set(Series.map((each) => each.name))]
  // A longest name of 20 characters takes 130 + 48 = 178. From 27 characters on the limit of 170
  // holds, and the legend cuts the name off.
  const legendWidth = Math.min(longestLegend, widest(names)) + 48
  // The units' columns stand side by side in a category, so their widths add up: "$0.30" and
  // "1,500" take 5 * 6.5 + 4 each, 73 together.
  const columnWidth = lines ? 0 : units.reduce((sum, unit) => sum + widest(unit.totals.map(unit.write)) + 4, 0)

  // `flatMap` passes the unit's index as the second argument, and `yAxis` is built from the same
  // list, so the two must keep the same order.
  const seriesOf = (unit: Unit, yAxisIndex: number): SeriesOption[] => {
    const drawn = unit.series.map(({ name, data }) => ({
      name,
      data,
      yAxisIndex,
      itemStyle: lookOf(names.indexOf(name)),
      tooltip: { valueFormatter: unit.write },
    }))
    if (lines) return drawn.map((each) => ({ ...each, type: 'line', symbol: 'circle', symbolSize: Categories.length > 60 ? 3 : 7 }))
    const stack = { type: 'bar', stack: `unit ${yAxisIndex}`, yAxisIndex, barMaxWidth: 72, barCategoryGap: '16%', barGap: '6%' } as const
    // ECharts stacks in the order of the series, so the totals have to come last to sit on top.
    // They share the stack's name, and their "positive" strategy keeps negative segments from
    // pulling them down.
    return [
      ...drawn.map((each) => ({ ...each, ...stack, label: noLabels ? {} : segmentLabel(unit, each.itemStyle.color) })),
      { ...stack, ...totalsOf(unit) },
    ]
  }

  // From the third unit on an axis is hidden, though its columns are still scaled by it.
  const option: EChartsOption = {
    grid: { left: 8, right: legendWidth + 8, top: 32, bottom: 32, outerBounds: { left: 0, right: legendWidth, top: 0, bottom: 0 } },
    // Switching a series off would leave the totals wrong.
    legend: {
      data: names,
      orient: 'vertical',
      right: 0,
      top: 24,
      itemWidth: 14,
      selectedMode: !!lines,
      textStyle: { width: legendWidth - 40, overflow: 'truncate' },
    },
    tooltip: { trigger: lines ? 'axis' : 'item' },
    xAxis: { type: 'category', data: Categories, axisLabel: { hideOverlap: true } },
    yAxis: units.map((unit, index) => ({
      type: 'value',
      show: index < 2,
      alignTicks: index > 0,
      minInterval: 1,
      axisLabel: { formatter: unit.write },
    })),
    series: units.flatMap(seriesOf),
  }
  // The height grows from the 14th name on, as 48 + 14 * 24 = 384 exceeds 360. The width grows
  // with the categories, each getting at least 28 and otherwise what its totals need.
  return {
    option,
    table: tableOf(Categories, units, !lines),
    height: Math.max(360, 48 + names.length * 24),
    minWidth: lines ? undefined : 56 * units.length + legendWidth + Categories.length * Math.max(28, columnWidth),
    fileName: chartFileName(name),
  }
}

function unitsOf(all: ReportSeries[], categories: string[], format: string): Unit[] {
  // A Set keeps the order of first appearance, which settles the unit's axis and its place in the
  // table.
  return [...new Set(all.map(({ unit = '' }) => unit))].map((name) => {
    const series = all.filter(({ unit = '' }) => unit === name)
    // The first series speaks for the whole unit; a format given by a later one has no effect.
    const pattern = series[0]!.format ?? format
    // In hundredths, so that amounts add up to the cent.
    const totals = categories.map((_, index) => series.reduce((sum, { data }) => sum + Math.round((data[index] ?? 0) * 100), 0) / 100)
    return { name, series, totals, write: (value) => (typeof value === 'number' ? written(value, pattern) : '') }
  })
}

/**
 * With "${value}", 5 becomes "$5" and -1234.5 becomes "-$1,234.50": cents appear where there are
 * any, and the sign goes before the pattern. Without a dollar sign 0.5 stays "0.5".
 */
function written(value: number, pattern: string) {
  const minimumFractionDigits = pattern.includes('$') && !Number.isInteger(value) ? 2 : 0
  const figure = Math.abs(value).toLocaleString('en-US', { minimumFractionDigits, maximumFractionDigits: 2 })
  return (value < 0 ? '-' : '') + pattern.replace('{value}', figure)
}

/**
 * The 0 keeps an empty list from giving -Infinity.
 */
const widest = (texts: string[]) => Math.max(0, ...texts.map(({ length }) => length)) * letterWidth

/** Once the colours have run out they come again, striped. */
const lookOf = (index: number) => ({
  color: seriesColors[index % seriesColors.length]!,
  ...(index >= seriesColors.length && { decal: { color: '#fff8', dashArrayX: [1, 0], dashArrayY: [2, 5], rotation: Math.PI / 4 } }),
})

/**
 * Weighs red, green and blue by how bright they look, so the colour must be written with six
 * digits. "#f0d43a" gives 72 + 125 + 6, about 203, and gets black text; "#12689a" gives about 84
 * and gets white.
 */
const isLight = (color: string) =>
  [0.3, 0.59, 0.11].reduce((sum, share, channel) => sum + share * parseInt(color.slice(1 + channel * 2, 3 + channel * 2), 16), 0) > 120

/**
 * The share is of the unit's highest total, not of the segment's own column: where that is 200,
 * segments below 10 go without a label.
 */
function segmentLabel({ totals, write }: Unit, ground: string): BarSeriesOption['label'] {
  const least = Math.max(...totals) * leastLabelled
  return {
    show: true,
    fontSize: 11,
    color: isLight(ground) ? '#000' : '#fff',
    // The first check drops 0 and null, which would otherwise pass where `least` is 0.
    formatter: ({ value }) => (value && Math.abs(value as number) >= least ? write(value) : ''),
  }
}

/** A segment without height on top of each column carries its total. */
const totalsOf = ({ totals, write }: Unit): Pick<BarSeriesOption, 'silent' | 'data' | 'label' | 'stackStrategy'> => ({
  silent: true,
  stackStrategy: 'positive',
  data: totals.map(() => Number.MIN_VALUE),
  label: {
    show: true,
    position: 'top',
    distance: 8,
    color: '#1d2a20',
    fontSize: 11,
    fontWeight: 'bold',
    // The segment's own value is a mere carrier, so the total is found by its index. A total of 0
    // turns into null and is written as nothing.
    formatter: ({ dataIndex }) => write(totals[dataIndex] || null),
  },
})

/**
 * A total of one series would repeat it, so it is left out. The unit stands in the header only
 * where there are several, and a missing value becomes an empty cell while 0 stays 0.
 */
function tableOf(categories: string[], units: Unit[], withTotals: boolean): ChartConfig['table'] {
  const columns = units.flatMap(({ name: unit, series, totals }) =>
    [...series, ...(withTotals && series.length > 1 ? [{ name: 'Total', data: totals }] : [])].map(({ name, data }) => ({
      header: units.length > 1 && unit ? `${name} (${unit})` : name,
      data,
    })),
  )
  return {
    headers: ['Category', ...columns.map(({ header }) => header)],
    rows: categories.map((category, index) => [category, ...columns.map(({ data }) => data[index] ?? '')]),
  }
}
