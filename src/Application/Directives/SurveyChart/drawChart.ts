/*
 * Draws charts as SVG and saves them as SVG or PNG files. Both formats start from the SVG text of
 * the live chart; a PNG is that text loaded as an image and painted on a canvas.
 */
import { BarChart, LineChart, PieChart, ScatterChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'
import { init, use, type EChartsType } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'
import { saveFile } from '#app/Services/UIKit/saveFile'
import { seriesColors } from './chartConfig'

// ECharts' core draws only what is registered here, so a new series type or component in a chart's
// option needs its entry too.
use([
  BarChart,
  LineChart,
  PieChart,
  ScatterChart,
  GridComponent,
  LegendComponent,
  TitleComponent,
  TooltipComponent,
  LabelLayout,
  SVGRenderer,
])

const theme = {
  color: seriesColors,
  // Saved pictures take it along.
  backgroundColor: '#fff',
  textStyle: { fontFamily: "'Open Sans Variable', 'Open Sans', sans-serif" },
  tooltip: { confine: true },
}

/**
 * The SVG renderer is required: renderToSVGString in saveAsPicture does not work with a canvas
 * chart.
 */
export const drawChart = (place: HTMLElement) => init(place, theme, { renderer: 'svg' })

export const saveAsPicture = (chart: EChartsType, fileName: string, format: 'png' | 'svg') =>
  saveFile(`${fileName}.${format}`, async () => {
    const drawing = new Blob([chart.renderToSVGString()], { type: 'image/svg+xml' })
    return format === 'svg' ? drawing : painted(drawing)
  })

/** At twice the size, to be sharp in a document, as far as a canvas holds that. */
async function painted(drawing: Blob) {
  // Encoding matters because a bare "#", as in the colours, would end the data address.
  const image = Object.assign(new Image(), { src: `data:${drawing.type},${encodeURIComponent(await drawing.text())}` })
  // The width and height below are known only once the image is decoded.
  await image.decode()
  // A chart 1,000 pixels wide is doubled; one of 10,000 gets 1.6, which makes 16,000.
  const scale = Math.min(2, 16_000 / image.width)
  const canvas = new OffscreenCanvas(image.width * scale, image.height * scale)
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: 'image/png' })
}
