/*
 * Draws a biometric's series as an SVG line chart with hidden axes, and hands the caller a
 * function that ends it. `drawSparkline` settles the text colour, `sparklineOf` turns the series
 * into chart options, and `tooltipOf` builds the hover box from DOM nodes. The caller has to run
 * the returned function when the element goes, since the chart and its size observer last until
 * then.
 */
import { LineChart, type LineSeriesOption } from 'echarts/charts'
import { GridComponent, TooltipComponent, type GridComponentOption, type TooltipComponentOption } from 'echarts/components'
import { init, use, type ComposeOption } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'
import type { Biometric } from '#contract/Biometrics'
import { dayjs } from '#framework/dates'

// The core of echarts knows just what is registered here, so another series type or component in
// the options has to be added to this list too.
use([LineChart, GridComponent, TooltipComponent, LabelLayout, SVGRenderer])

type Options = ComposeOption<LineSeriesOption | GridComponentOption | TooltipComponentOption>
type Point = { seriesName?: string; color?: unknown; value?: unknown; axisValue?: string | number }

/** Draws the history as lines with the latest value at their end; returns what takes the chart away. */
export function drawSparkline(place: HTMLElement, biometric: Biometric, severityColor: string | undefined) {
  // The computed colour is read once, so a later change of style doesn't reach the labels.
  const textColor = severityColor ?? getComputedStyle(place).color
  const chart = init(place, null, { renderer: 'svg' })
  chart.setOption(sparklineOf(biometric, textColor))
  const size = new ResizeObserver(() => chart.resize())
  size.observe(place)
  return () => {
    // The observer stops first, so that it can't resize a disposed chart.
    size.disconnect()
    chart.dispose()
  }
}

const sparklineOf = ({ series }: Biometric, textColor: string): Options => ({
  textStyle: { fontFamily: 'inherit' },
  color: ['#6CF', '#39F', '#06C', '#036', '#000'],
  // The right quarter is for the latest value.
  grid: { left: 8, right: '25%', top: 14, bottom: 14 },
  xAxis: { type: 'time', show: false },
  yAxis: { type: 'value', show: false, scale: true, min: 'dataMin', max: 'dataMax' },
  tooltip: { trigger: 'axis', formatter: (points) => tooltipOf([points].flat() as Point[]) },
  series: series.map(({ name, data }) => ({
    type: 'line',
    name,
    smooth: true,
    symbolSize: 6,
    data: data.map(({ x, y }) => [x, y]),
    endLabel: {
      show: true,
      align: 'left',
      lineHeight: 20,
      fontSize: 16,
      fontWeight: 'bold',
      color: textColor,
      // Points are [x, y] pairs, so index 1 is the figure: [x, 72] gives "72".
      formatter: ({ value }) => String((value as unknown[])[1]),
    },
    labelLayout: { moveOverlap: 'shiftY' },
  })),
})

/** Names from the server stay texts. */
function tooltipOf(points: Point[]) {
  const box = document.createElement('div')
  box.append(dayjs(points[0]?.axisValue).format('MMM. DD, YYYY'))
  for (const { seriesName, color, value } of points) {
    const row = document.createElement('div')
    const figure = document.createElement('b')
    figure.style.color = String(color)
    figure.textContent = String((value as unknown[])[1])
    // `append` makes text nodes of strings, so a series named `<b>` shows with its brackets.
    row.append(`${seriesName ?? ''}: `, figure)
    box.append(row)
  }
  return box
}
