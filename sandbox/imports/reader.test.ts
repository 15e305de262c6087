/*
 * Tests how uploaded files become rows, and how written days are understood. The files are made in
 * memory, as text in several encodings or as workbooks, and go through `read`, which gives
 * `readImport` one fixed layout. `values` is the row that the readable samples share.
 */
import { expect, test } from 'vitest'
import writeWorkbook from 'write-excel-file/node'
import { dayIn, readImport } from './reader'

/**
 * Day is not needed but has two headings, so one file can give it two columns. `as const` keeps
 * 'Name' from widening to string.
 */
const layout = { headings: { Name: ['Full Name'], Day: ['Day', 'Date'] }, needed: [['Name' as const]] }
const read = (data: string | Buffer, name = 'a.csv') => readImport({ name, type: '', data: Buffer.from(data) }, layout)
const values = { Name: 'Zoë "Z", Jr', Day: '2026-03-01' }

test.each([
  ['commas and quotes', '\uFEFFfull_name,Mood,DATE\r\n\r\n"Zoë ""Z"", Jr",fine,2026-03-01\r\n'],
  ['tabs in UTF-16', Buffer.from('\uFEFFFull Name\tDay\n\nZoë "Z", Jr\t2026-03-01', 'utf16le')],
  ['bars in Latin-1', Buffer.from('Full Name|Day\n|\n Zoë "Z", Jr |2026-03-01\n', 'latin1')],
])('a text with %s is read', async (_, data) => {
  expect(await read(data)).toMatchObject({ problems: [], rows: [{ line: 3, values }] })
})

test("the signs of Excel's Windows text are read", async () => {
  // These single bytes are not valid UTF-8, which sends the reader to its Windows table.
  const { rows } = await read(Buffer.from('Full Name,Day\nO\x92Neill \x96 \x80,1', 'latin1'))
  expect(rows[0]!.values.Name).toBe('O’Neill – €')
})

test("a workbook's dates are days", async () => {
  const cells = [values.Name, { value: new Date('2026-03-01T00:00Z'), format: 'mm/dd/yyyy' }]
  const { rows } = await read(await writeWorkbook([['Full Name', 'Day'], cells]).toBuffer(), 'a.xlsx')
  expect(rows).toEqual([{ line: 2, values }])
})

test('a small workbook that unpacks to a huge one is not read', async () => {
  // Together over 25,000,000 bytes, past the limit of 20,000,000. The row number keeps the texts
  // different, since a workbook may store equal ones once.
  const data = await writeWorkbook(Array.from({ length: 25 }, (_, row) => [`${row}${' '.repeat(1_000_000)}`])).toBuffer()
  expect(data.length).toBeLessThan(100_000)
  expect(await read(data, 'a.xlsx')).toMatchObject({ isTooLarge: true, rows: [] })
})

test.each([
  ['a.csv', '', 'empty'],
  ['a.csv', 'Full Name\n', 'no rows'],
  ['a.csv', 'Day\n1', 'needs a column for Full Name'],
  ['a.csv', 'Full Name,Day,Date\n1,2,3', 'More than one column stands for Day'],
  ['a.xlsx', 'no workbook', 'could not be read'],
  ['a.xls', 'anything', 'older format'],
])('%s holding %j has a problem', async (name, data, problem) => {
  // The list must hold exactly one problem.
  expect((await read(data, name)).problems).toEqual([expect.stringContaining(problem)])
})

test('a day is read as people write it, whatever time stands behind it, if there is such a day', () => {
  for (const text of ['3/1/2026', '3/1/26', 'Mar 1, 2026', '2026-3-1 08:00', '2026-03-01T00:00:00.000Z', '3/1/2026 12:00:00 AM'])
    expect(dayIn(text)).toBe('2026-03-01')
  for (const text of ['2/30/2026', 'soon', '3/1/202', '2026-03-011']) expect(dayIn(text)).toBeUndefined()
})
