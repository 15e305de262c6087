import type { SheetData } from 'write-excel-file/browser'
import { csvOf } from '#contract/csv'
import { files } from '#platform/files'
import type { GridApi } from './types'

export interface ExportNames {
  /** Without an extension. */
  fileName: string
  sheetName?: string
}

type Exported = NonNullable<Awaited<ReturnType<GridApi['exportRows']>>>

export async function saveAsCsv(exported: Exported, { fileName }: ExportNames) {
  await files.saveAndOpen(`${fileName}.csv`, new Blob([csvOf(exported)]), 'text/csv')
}

export async function saveAsExcel({ headers, rows }: Exported, { fileName, sheetName = 'Sheet1' }: ExportNames) {
  const { default: writeWorkbook } = await import('write-excel-file/browser')
  const data: SheetData = [headers.map((value) => ({ value, fontWeight: 'bold' as const })), ...rows.map((row) => row.map(excelCell))]
  const content = await writeWorkbook(data, { sheet: sheetName, stickyRowsCount: 1 }).toBlob()
  await files.saveAndOpen(`${fileName}.xlsx`, content, 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
}

const excelCell = (value: unknown) =>
  typeof value === 'number' || typeof value === 'boolean' ? value : { value: String(value ?? ''), type: String }
