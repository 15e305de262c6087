import { extname } from 'node:path'
import { readSheet } from 'read-excel-file/node'
import { ignoredColumn, importExtensions, type FilePreview } from '#contract/FileImport'
import { writtenDay } from '#contract/writtenDays'
import type { Answered, Call } from '../server/answers'
import { unpacksTooLarge } from './unpacked'

export type Upload = Call['files'][string]

/** What a kind of file may hold. */
export interface Layout<Field extends string> {
  /** Each field's heading, and behind it others that mean the same. */
  headings: Record<Field, string[]>
  /** Headings that count, the first of them alone, where the file has none of a field's others. */
  lesserHeadings?: Partial<Record<Field, string[]>>
  /** Of each list, one field at least must have a column. */
  needed: NoInfer<Field>[][]
}

export interface FileRow<Field extends string> {
  /** As a spreadsheet program counts it. */
  line: number
  /** Of the cells that are not empty. */
  values: Partial<Record<Field, string>>
}

export interface Reading<Field extends string> {
  preview?: FilePreview
  rows: FileRow<Field>[]
  /** Why the rows can't be checked. */
  problems: string[]
  isTooLarge?: boolean
}

export const mostRows = 10_000
const previewed = 5
const mostErrors = 100

const unreadable = (problem: string) => ({ rows: [], problems: [problem] })
const tooLarge = { ...unreadable('The file is too large.'), isTooLarge: true }
const plain = (heading: string) => heading.toLowerCase().replace(/[^a-z\d]/g, '')

/** Reads a text file or a workbook's first sheet; the first row that holds anything has the headings. */
export async function readImport<Field extends string>(file: Upload | undefined, layout: Layout<Field>): Promise<Reading<Field>> {
  const extension = extname(file?.name ?? '')
    .slice(1)
    .toLowerCase()
  if (!file || !importExtensions.includes(extension)) return unreadable('Invalid file type.')
  if (extension === 'xls') return unreadable('This workbook is in an older format. Please save it as .xlsx or .csv, or send it to support.')
  if (extension === 'xlsx' && unpacksTooLarge(file.data)) return tooLarge
  const table = extension === 'xlsx' ? await cellsOfWorkbook(file.data) : cellsOfText(file.data)
  if (!table) return unreadable('The file could not be read.')

  const [head, ...body] = table.map((cells, index) => ({ line: index + 1, cells })).filter(({ cells }) => cells.some(Boolean))
  if (!head) return unreadable('The file is empty.')
  if (body.length > mostRows) return tooLarge

  const { headings, lesserHeadings = {}, needed } = layout
  const nameOf = (field: Field) => headings[field][0]!
  const written = head.cells.map(plain)
  const fields = written.map((heading) => (Object.keys(headings) as Field[]).find((each) => headings[each].map(plain).includes(heading)))
  for (const [field, others] of Object.entries(lesserHeadings) as [Field, string[]][]) {
    const heading = others.map(plain).find((each) => written.includes(each))
    if (heading && !fields.includes(field)) fields[written.indexOf(heading)] = field
  }
  const twice = new Set(fields.filter((field, index): field is Field => !!field && fields.indexOf(field) < index))
  const missing = needed.filter((choice) => !choice.some((field) => fields.includes(field)))
  return {
    preview: {
      HeaderCols: head.cells.map((NameInFile, index) => ({
        NameInFile,
        DisplayName: fields[index] ? nameOf(fields[index]) : ignoredColumn,
      })),
      PreviewRows: body.slice(0, previewed).map(({ cells }) => fields.map((_, index) => cells[index] ?? '')),
    },
    rows: body.map(({ line, cells }) => ({
      line,
      values: Object.fromEntries(fields.flatMap((field, index) => (field && cells[index] ? [[field, cells[index]]] : []))) as never,
    })),
    problems: [
      ...missing.map((choice) => `The file needs a column for ${choice.map(nameOf).join(' or ')}.`),
      ...[...twice].map((field) => `More than one column stands for ${nameOf(field)}.`),
      ...(body.length ? [] : ['The file has no rows below its headings.']),
    ],
  }
}

/** What a call answers whose file has problems; nothing when it has none. One that is too large meets the gateway's time limit. */
export function refusalOf({ problems, isTooLarge }: Reading<string>): Answered<never> | undefined {
  if (problems.length) return { success: false, message: problems.join(' '), ...(isTooLarge && { status: 504 }) }
}

/** Nobody reads thousands of errors. */
export const firstErrors = (errors: string[]) =>
  errors.length > mostErrors ? [...errors.slice(0, mostErrors), `There are ${errors.length - mostErrors} more problems.`] : errors

/** "2026-03-01" for a day as people write it, whatever time stands behind it; nothing for what names no day. */
export function dayIn(text: string) {
  const { day, rest = '' } = writtenDay(text) ?? {}
  return /^[ t]|^$/.test(rest) ? day : undefined
}

async function cellsOfWorkbook(data: Buffer) {
  const sheet = await readSheet(data).catch(() => undefined)
  // A workbook's dates have no zone, and are read as Greenwich's.
  return sheet?.map((row) => row.map((cell) => (cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? '').trim())))
}

function cellsOfText(data: Buffer) {
  const text = decoded(data)
  if (text.includes('\0')) return undefined
  const firstLine = /[^\r\n]+/.exec(text)?.[0] ?? ''
  const separator = [',', '\t', ';', '|'].reduce((best, each) =>
    firstLine.split(each).length > firstLine.split(best).length ? each : best,
  )
  const cell = new RegExp(`(?:"((?:[^"]|"")*)"|([^${separator}\\r\\n]*))([${separator}]|\\r\\n?|\\n|$)`, 'gy')
  const rows: string[][] = [[]]
  for (const [, quoted, bare, end] of text.matchAll(cell)) {
    // Our own downloads put a mark before what a spreadsheet program would take for a formula.
    rows.at(-1)!.push((quoted?.replaceAll('""', '"') ?? bare!).trim().replace(/^'(?=[=+\-@])/, ''))
    if (!end) break
    if (end !== separator) rows.push([])
  }
  return rows
}

/** What Windows has at the bytes 80 to 9F, where Latin-1 has nothing. Node 20 decodes them wrongly. */
const windowsSigns = '€\x81‚ƒ„…†‡ˆ‰Š‹Œ\x8dŽ\x8f\x90‘’“”•–—˜™š›œ\x9džŸ'

/** Spreadsheet programs write text in any of three encodings. */
function decoded(data: Buffer) {
  if (data[0] === 0xff && data[1] === 0xfe) return new TextDecoder('utf-16le').decode(data)
  const text = new TextDecoder().decode(data)
  if (!text.includes('\uFFFD')) return text
  return data.toString('latin1').replace(/[\x80-\x9f]/g, (sign) => windowsSigns[sign.charCodeAt(0) - 0x80]!)
}
