/*
 * Turns headers and rows into a CSV or xlsx blob and hands it to `saveFile`, with the format as
 * the file's extension. The rows are read inside the callback, so a read that gives nothing skips
 * the writer and passes that nothing on. CSV is built on the page, xlsx in a worker started for
 * that one file.
 */
import { saveFile } from '#app/Services/UIKit/saveFile'
import { csvOf } from '#contract/csv'
import type { Sheet } from './workbook'

export interface ExportNames {
  /** Without an extension. */
  fileName: string
  sheetName?: string
}

export interface ExportedRows {
  headers: string[]
  rows: unknown[][]
}

const writers = {
  csv: (rows: ExportedRows) => new Blob([csvOf(rows)], { type: 'text/csv' }),
  xlsx: ({ headers, rows }: ExportedRows, name = 'Sheet1') => writeWorkbook({ name, headers, rows }),
}

/** Saves what `read` gives; it may give nothing once it has told why. */
export const saveRows = (
  format: keyof typeof writers,
  { fileName, sheetName }: ExportNames,
  read: () => ExportedRows | undefined | Promise<ExportedRows | undefined>,
) =>
  saveFile(`${fileName}.${format}`, async () => {
    const rows = await read()
    return rows && writers[format](rows, sheetName)
  })

function writeWorkbook(sheet: Sheet) {
  const worker = new Worker(new URL('./workbook.ts', import.meta.url), { type: 'module' })
  const content = new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data)
    // A script that fails to load brings no message, hence the fallback.
    worker.onerror = ({ message }) => reject(new Error(message || 'The worker could not be loaded.'))
    worker.postMessage(sheet)
  })
  // Runs after success and failure alike, so no worker outlives its file.
  return content.finally(() => worker.terminate())
}
