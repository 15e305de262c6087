import { BarChart, LineChart, PieChart, ScatterChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'
import { init, use, type EChartsType } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'
import { files } from '#platform/files'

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
  color: ['#47780f', '#12689a', '#c77700', '#6a3fb5', '#b3261e', '#55635a'],
  // Saved pictures take it along.
  backgroundColor: '#fff',
  textStyle: { fontFamily: "'Open Sans Variable', 'Open Sans', sans-serif" },
  tooltip: { confine: true },
}

export const drawChart = (place: HTMLElement) => init(place, theme, { renderer: 'svg' })

export async function saveAsPicture(chart: EChartsType, fileName: string, format: 'png' | 'svg') {
  const drawing = new Blob([chart.renderToSVGString()], { type: 'image/svg+xml' })
  const picture = format === 'svg' ? drawing : await painted(drawing)
  await files.saveAndOpen(`${fileName}.${format}`, picture, picture.type)
}

/** At twice the size, to be sharp in a document. */
async function painted(drawing: Blob) {
  const image = Object.assign(new Image(), { src: `data:${drawing.type},${encodeURIComponent(await drawing.text())}` })
  await image.decode()
  const canvas = new OffscreenCanvas(image.width * 2, image.height * 2)
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: 'image/png' })
}
