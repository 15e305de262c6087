import writeWorkbook from 'write-excel-file/node'
import { csvOf } from '#contract/csv'
import { addPages } from '../pages/index'
import { layout } from '../pages/layout'
import { escapeHtml } from '../tools/escapeHtml'

export type Sheet = Parameters<typeof csvOf>[0]

export const csvFile = (sheet: Sheet) => ({ type: 'text/csv', data: csvOf(sheet) })

/** A workbook with these headings and nothing below them. */
export async function templateFile(headings: string[]) {
  const head = headings.map((value) => ({ value, fontWeight: 'bold' as const }))
  const data = await writeWorkbook([head], { stickyRowsCount: 1, columns: headings.map(() => ({ width: 22 })) }).toBuffer()
  return { type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', data }
}

const samples = new Map<string, string>()

/** A file to try an upload with, made when it is asked for. The page /sandbox/files lists them. */
export function addSampleFile(name: string, what: string, make: () => Sheet) {
  samples.set(name, what)
  addPages({ [`/sandbox/files/${name}`]: () => csvFile(make()) })
}

const entry = ([name, what]: [string, string]) => `<li><a download href="/sandbox/files/${name}">${name}</a>: ${escapeHtml(what)}</li>`

addPages({
  '/sandbox/files': () => ({ html: layout('Files', `<main><h1>Files to upload</h1><ul>${[...samples].map(entry).join('')}</ul></main>`) }),
})
