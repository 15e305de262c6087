/*
 * Turns health card records into chart configurations, each with a drawing, a table of its figures
 * and a file name. Columns, ring and stacked columns can show counts or percentages; the range
 * chart and the bubbles build their axes themselves. Every exported chart passes through dressed
 * at the end, which replaces the drawing by the record's message when the table has no rows. The
 * table therefore has to be filled correctly even where only the drawing is of interest.
 */
import { seriesColors, tooltipText, type ChartConfig } from '#app/Directives/SurveyChart/chartConfig'
import type { Bubble, Distribution, OverTime } from '#contract/HealthCard'
import { legendBelow, partColors, plainChart, plotAbove } from './plainChart'
import { chartFileName } from './reportChart'

/** Whether columns and the ring show shares or numbers of members. */
export interface ColOptions {
  /**
   * 'percent' shows shares and 'normal' the counts themselves.
   */
  stacking: 'percent' | 'normal'
}

export interface RangeTexts {
  /** As in "Average Weight" and "Weight Range". */
  noun: string
  /**
   * The name written at the value axis.
   */
  axis: string
  /**
   * Put directly behind each number in the tooltip, so a space between them has to be part of it.
   */
  suffix: string
}

/**
 * Rounds to one decimal: 1 of 3 gives 333 / 10 = 33.3. A total of 0 is replaced by 1, so that 0 of
 * 0 is 0 and not NaN.
 */
const shareOf = (count: number, total: number) => Math.round((1000 * count) / (total || 1)) / 10
const nameOf = (title: string) => `HealthCard Report - ${title}`

/** Gives a chart the ground of its record, and the record's words where it has no points. */
function dressed(config: ChartConfig, { backgroundColor, noDataMessage }: Distribution<unknown> | OverTime): ChartConfig {
  const title = { text: noDataMessage, left: 'center', top: 'middle', textStyle: { fontSize: 14 } }
  return { ...config, option: { ...(config.table.rows.length ? config.option : { title }), backgroundColor } }
}

const counted = ({ xAxis: { categories }, series: { data } }: Distribution, title: string) =>
  plainChart({ kind: 'column', categories, series: [{ name: 'Members', data }] }, nameOf(title))

export const distributionChart = (record: Distribution, title: string) => dressed(counted(record, title), record)

/**
 * Takes the table and file name from the column chart of the same record and replaces only the
 * drawing. The legend's formatter is given just a name and looks the count up by it, so category
 * names must be unique.
 */
export function ringChart(record: Distribution, title: string, { stacking }: ColOptions) {
  const write = (count: number) => (stacking === 'percent' ? `${shareOf(count, record.totalCount)}%` : count.toLocaleString('en-US'))
  // Categories and counts belong together by position; a category without a count becomes 0.
  const data = record.xAxis.categories.map((name, index) => ({ name, value: record.series.data[index] ?? 0 }))
  const option: ChartConfig['option'] = {
    color: partColors,
    legend: { ...legendBelow, formatter: (name) => `${name}: ${write(data.find((each) => each.name === name)!.value)}` },
    tooltip: { valueFormatter: (value) => write(Number(value)) },
    series: [{ type: 'pie', radius: ['38%', '76%'], center: ['50%', '42%'], label: { show: false }, data }],
  }
  return dressed({ ...counted(record, title), option }, record)
}

export function columnsOverTime(record: OverTime, title: string, { stacking }: ColOptions) {
  const { categories = [], series = [] } = record
  // Sums each category over all series, with a gap counting as 0. The series [3, 1] and [1, null]
  // give the totals [4, 1].
  const totals = categories.map((_, index) => series.reduce((total, { data }) => total + (data[index] ?? 0), 0))
  // With those totals the shares are [75, 100] and [25, null]. A null is passed on as it is, so a
  // gap does not turn into 0%.
  const shares = series.map(({ name, data }) => ({ name, data: data.map((count, index) => count && shareOf(count, totals[index]!)) }))
  const values = stacking === 'percent' ? { series: shares, suffix: '%' } : { series }
  return dressed(plainChart({ kind: 'stacked', categories, ...values }, nameOf(title)), record)
}

export function rangeOverTime(record: OverTime, title: string, { noun, axis, suffix }: RangeTexts) {
  // The number of averages decides how many years there are, so range must not be longer than
  // average.
  const { average = [], range = [], pointStart = 0 } = record
  // In local time, the start of a year in UTC is still the year before in America.
  const yearOf = (time: number) => new Date(time).getUTCFullYear()
  // Each point stands on the first of January in UTC, one year per index, wherever in its year
  // pointStart lies.
  const timeOf = (index: number) => Date.UTC(yearOf(pointStart) + index, 0)
  const times = average.map((_, index) => timeOf(index))
  const points = (values: (number | null)[]) => values.map((value, index) => [times[index]!, value])
  const [lineName, areaName] = [`Average ${noun}`, `${noun} Range`]
  // Shared by both edges of the range. The common name gives them one entry in the legend, and the
  // common stack puts the second on top of the first: for [120, 180] the values are 120 and 60, so
  // the upper edge lies at 180.
  const edge = {
    type: 'line',
    name: areaName,
    stack: 'range',
    symbol: 'circle',
    symbolSize: 5,
    color: '#7cc4f0',
    lineStyle: { width: 1 },
  } as const
  // Room on either side of the points, in milliseconds. With three years the axis runs from half a
  // year before the first point to half a year after the third, and a single year still gets an
  // axis of some width.
  const halfYear = (timeOf(1) - timeOf(0)) / 2

  function tell(index: number) {
    const year = yearOf(times[index]!)
    // A year without a range leaves this undefined, and the tooltip then says that data is
    // insufficient, whatever the average is. With the suffix '%', [20, 35] becomes "20% – 35%".
    const ends = range[index]?.map((end) => end + suffix).join(' – ')
    return tooltipText(ends ? `${year} · ${lineName}: ${average[index]}${suffix} · ${areaName}: ${ends}` : `${year}: Insufficient data`)
  }

  const option: ChartConfig['option'] = {
    useUTC: true,
    grid: { ...plotAbove(40), top: 40 },
    legend: { ...legendBelow, data: [lineName, areaName] },
    tooltip: {
      trigger: 'axis',
      extraCssText: 'max-width: 16rem; white-space: normal',
      // An axis tooltip may get one entry per series, hence the flattening. Any of them will do,
      // since all three series are built from the same index.
      formatter: (shown) => tell([shown].flat()[0]!.dataIndex),
    },
    xAxis: {
      type: 'time',
      min: timeOf(0) - halfYear,
      max: timeOf(times.length) - halfYear,
      axisTick: { customValues: times },
      axisLabel: { customValues: times, hideOverlap: true, formatter: (time: number) => String(yearOf(time)) },
    },
    yAxis: { type: 'value', name: axis, scale: true },
    series: [
      // The area is the span, stacked on the lowest value.
      { ...edge, data: points(range.map((ends) => ends && ends[0])) },
      { ...edge, data: points(range.map((ends) => ends && ends[1] - ends[0])), areaStyle: { opacity: 0.3 } },
      { type: 'line', name: lineName, data: points(average), symbol: 'circle', symbolSize: 8, color: seriesColors[1] },
    ],
  }
  // Missing values become blanks, so that each row keeps its four cells.
  const rows = times.map((time, index) => [yearOf(time), average[index] ?? '', ...(range[index] ?? ['', ''])])
  return dressed(
    { option, table: { headers: ['Year', lineName, 'Lowest', 'Highest'], rows }, fileName: chartFileName(nameOf(title)) },
    record,
  )
}

/**
 * The axis runs from 0 to the last tick, so the ticks must be in ascending order. They are given
 * as custom values because their distances are uneven.
 */
const fixedAxis = (name: string, ticks: number[]) => ({
  type: 'value' as const,
  name,
  nameLocation: 'middle' as const,
  nameGap: 32,
  min: 0,
  max: ticks.at(-1),
  axisTick: { customValues: ticks },
  axisLabel: { customValues: ticks },
  splitLine: { lineStyle: { width: 1 } },
})

export function bubbleChart(record: Distribution<Bubble>, title: string) {
  const bubbles = record.series.data
  // Without bubbles this is -Infinity, which is then never used, as there is nothing to size.
  const largest = Math.max(...bubbles.map(({ z }) => z))
  // The root makes the area, not the width, follow the count. If the largest bubble has 100
  // members it is 40 wide, one with 25 is 20 wide, and one with 1 would be 4 but is raised to 10
  // to stay visible.
  const data = bubbles.map(({ x, y, z, label }) => ({ name: label, value: [x, y], symbolSize: Math.max(10, 40 * Math.sqrt(z / largest)) }))
  const option: ChartConfig['option'] = {
    grid: plotAbove(8),
    xAxis: fixedAxis('Diastolic', [0, 40, 60, 80, 90, 100]),
    yAxis: fixedAxis('Systolic', [0, 70, 90, 120, 140, 160]),
    tooltip: {
      // The drawn points keep the order of bubbles, so dataIndex leads back to the record with its
      // count.
      formatter(shown) {
        const { label, z } = bubbles[[shown].flat()[0]!.dataIndex]!
        return tooltipText(`${label}: ${z}`)
      },
    },
    series: [{ type: 'scatter', data, label: { show: true, position: 'left', color: '#1d2a20', formatter: ({ name }) => name } }],
  }
  const table = { headers: ['Category', 'Members'], rows: bubbles.map(({ label, z }) => [label, z]) }
  return dressed({ option, table, fileName: chartFileName(nameOf(title)) }, record)
}
