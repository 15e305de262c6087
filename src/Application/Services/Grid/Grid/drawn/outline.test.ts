/*
 * Checks groups, filters, trees and details by what an outline would list from top to bottom. A
 * helper builds the outline and turns each arranged row into one line of text, indented by its
 * level, so that a whole arrangement compares with a short list of strings.
 */
import { expect, test } from 'vitest'
import type { ColumnDef, TableSettings } from '../types'
import { Outline, type Arrangement } from './outline'

interface Row {
  Team?: string
  Name?: string
  Points?: number | null
  path?: string
}

const plainly: Arrangement = { sort: [], filter: {}, words: [] }

function outlineOf(columns: ColumnDef<Row>[], settings: TableSettings<Row>, rows: Row[]) {
  const outline = new Outline<Row>(columns, settings, () => {})
  outline.setRows(rows)
  const shown = (arrangement: Partial<Arrangement> = {}) =>
    outline
      .arrange({ ...plainly, ...arrangement })
      .map((row) =>
        `${'  '.repeat(outline.placeOf(row)?.level ?? 0)}${row.Name ?? outline.placeOf(row)?.name ?? 'detail'} ${row.Points ?? ''}`.trimEnd(),
      )
  // Looks among the rows now shown, so whatever stands above a row must be open before the row
  // itself can be opened.
  const open = (name: string) =>
    outline
      .arrange(plainly)
      .map((row) => outline.placeOf(row))
      .find((place) => place?.name === name || place?.record?.Name === name)!
      .setExpanded(true)
  return { shown, open }
}

const rows: Row[] = [
  { Team: 'Blue', Name: 'Ada', Points: 1 },
  { Team: 'Red', Name: 'Ben', Points: 9 },
  { Team: 'Blue', Name: 'Cy', Points: null },
  { Team: 'Blue', Name: 'Di', Points: 4 },
]
const columns: ColumnDef<Row>[] = [{ field: 'Team', rowGroup: true }, { field: 'Name' }, { field: 'Points', aggFunc: 'avg' }]

test('groups keep the order of the rows, and sort by what they show', () => {
  const { shown, open } = outlineOf(columns, {}, rows)
  // Blue averages 1 and 4 to 2.5: the null of Cy is left out and does not count as zero.
  expect(shown()).toEqual(['Blue 2.5', 'Red 9'])
  open('Blue')
  expect(shown({ sort: [{ colId: 'Points', sort: 'desc' }] })).toEqual(['Red 9', 'Blue 2.5', '  Di 4', '  Ada 1', '  Cy'])
})

test('a filter keeps what leads to a row, and all that stands below a group that passes', () => {
  const { shown } = outlineOf(columns, { isGroupOpenByDefault: () => true }, rows)
  // Only Ada and Di contain the letter, yet Blue keeps 2.5, because totals are made before any
  // filter.
  expect(shown({ filter: { Name: { type: 'contains', filter: 'd' } } })).toEqual(['Blue 2.5', '  Ada 1', '  Di 4'])
  expect(shown({ words: ['red'] })).toEqual(['Red 9', '  Ben 9'])
})

test('a tree has a place for folders that only its files name, and a row opens to its detail', () => {
  // The first path creates a and b without a record; the second row then fills the a that is
  // already there, which leaves b as the only mere folder.
  const files = outlineOf([], { getDataPath: ({ path }) => path!.split('/'), isGroupOpenByDefault: () => true }, [
    { path: 'a/b/c' },
    { path: 'a' },
  ])
  expect(files.shown()).toEqual(['a', '  b', '    c'])

  // Cy has no points and so is no master. The detail has neither a name nor a place, hence its
  // plain line without indent.
  const wishes = outlineOf([{ field: 'Name' }], { isRowMaster: ({ Points }) => !!Points }, rows)
  wishes.open('Ada')
  expect(wishes.shown()).toEqual(['Ada 1', 'detail', 'Ben 9', 'Cy', 'Di 4'])
})
