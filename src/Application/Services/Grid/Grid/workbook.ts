/** The worker that writes a spreadsheet, so that the page stays usable meanwhile. */
// @ts-expect-error The library exports only what zips larger files in workers from "blob:" addresses, which the content policy forbids.
import { generateXlsxFileSync } from '../../../../../node_modules/write-excel-file/modules/export/writeXlsxFileUniversal.js'
import type { Cell, SheetData, SheetOptions } from 'write-excel-file/universal'
import type { ExportedRows } from './export'

export interface Sheet extends ExportedRows {
  name: string
}

const write = generateXlsxFileSync as (data: SheetData, options: SheetOptions<Blob>) => Promise<Blob>

/** As the screens write dates. A program shows hashes in place of a date that is wider than its column. */
const day = { format: 'mmm d, yyyy', width: 13 }
const moment = { format: 'mmm d, yyyy h:mm AM/PM', width: 22 }

/** Excel refuses the whole file if one cell holds more. */
const longestText = 32_767

onmessage = ({ data }: MessageEvent<Sheet>) => void answer(data).catch(reportError)

async function answer({ name, headers, rows }: Sheet) {
  const columns: { width?: number }[] = headers.map(() => ({}))
  const heading = headers.map((value) => ({ value, fontWeight: 'bold' as const }))
  const cells = rows.map((row) => row.map((value, index) => cellOf(value, columns[index]!)))
  postMessage(await write([heading, ...cells], { sheet: name, stickyRowsCount: 1, columns }))
}

function cellOf(value: unknown, column: { width?: number }): Cell {
  if (typeof value === 'number' || typeof value === 'boolean') return value
  const text = String(value ?? '')
  const date = readDate(text)
  if (!date) return { value: text.slice(0, longestText), type: String }
  const { format, width } = text.includes(':') ? moment : day
  column.width = width
  return { value: date, type: Date, format }
}

/** Spreadsheets know no time zones: the library writes what a date is in Greenwich. */
function readDate(text: string) {
  if (!/^\d{4}-\d\d-\d\d( \d\d:\d\d(:\d\d)?)?$/.test(text)) return
  const date = new Date(text.includes(' ') ? `${text.replace(' ', 'T')}Z` : text)
  return isNaN(date.getTime()) ? undefined : date
}
