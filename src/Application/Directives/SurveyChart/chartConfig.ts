import type { EChartsOption } from 'echarts'

/** What the chart frame draws. */
export interface ChartConfig {
  /** Lines, bars, pies and points. */
  option: EChartsOption
  /** The same values for screen readers and for the downloads. */
  table: { headers: string[]; rows: (string | number)[][] }
  /** Pixels. */
  height?: number
  /** With less room the chart scrolls sideways, and starts at its end. */
  minWidth?: number
  /** Shows the download menu; without an extension. */
  fileName?: string
}

/** Six dark and six light ones, no two alike in both hue and brightness. */
export const seriesColors = [
  '#47780f',
  '#12689a',
  '#c77700',
  '#6a3fb5',
  '#b3261e',
  '#55635a',
  '#7cc4f0',
  '#f0d43a',
  '#f29cc0',
  '#1fb5a0',
  '#b5de6b',
  '#c9c2b8',
]

/** What a tooltip's formatter returns, since a plain text would be read as markup. */
export const tooltipText = (text: string) => Object.assign(document.createElement('b'), { textContent: text })

/** A text within a styled label, where "{name|...}" would be read as a style. */
export const labelText = (text: string) => text.replaceAll('{', '{\u200B')
