import type { GridOptions } from './Grid/KestrovaTable'
import type { Download, GridSlots } from './Grid/types'

/** What both grid panels are told. */
export interface GridPanelProps<Row extends object> {
  options: GridOptions<Row>
  title?: string
  /** Its title is the page's. */
  main?: boolean
  /** The ids of help panels: for everybody, and for staff. */
  help?: string
  staffHelp?: string
  /** Drawn only while the staff's tools show, and in their colour. */
  staff?: boolean
  /** The grid's, in pixels; "screen" for what the window has left. */
  height?: number | 'screen'
  /** The least length of a text that the server is searched for. */
  searchFrom?: number
  download?: Download
}

/** `actions` stands before the tools, `notices` above the grid, and what has no name below it. The others are the grid's. */
export type GridPanelSlots<Row extends object> = GridSlots<Row> & Partial<Record<'actions' | 'notices' | 'default', () => unknown>>

export const gridSlotNames = (slots: object) =>
  Object.keys(slots).filter((name): name is `cell-${string}` => name === 'detail' || name.startsWith('cell-'))

export const heightStyle = (height: number | 'screen') => ({ height: height === 'screen' ? 'max(400px, 100dvh - 300px)' : `${height}px` })
