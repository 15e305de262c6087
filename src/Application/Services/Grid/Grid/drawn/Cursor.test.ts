import type { GridApi as Library } from 'ag-grid-community'
import { expect, test } from 'vitest'
import { Cursor } from './Cursor'

interface Row {
  name: string
}
const named = (names: string[]) => names.map((name) => ({ name }))

/** A grid of these rows with the cursor on one of them. */
function gridOf(names: string[], rowIndex: number) {
  const grid = document.createElement('div')
  // The cursor acts only while the focus is inside an element of the class `ag-row`, so this one
  // must take it.
  grid.innerHTML = '<div class="ag-row" tabindex="0"></div>'
  document.body.append(grid)
  ;(grid.firstChild as HTMLElement).focus()
  let nodes: { rowIndex: number; data?: Row }[] = []
  let cell: { rowIndex: number; column: string } | undefined = { rowIndex, column: 'ID' }
  let isDestroyed = false
  const library = {
    getFocusedCell: () => cell,
    setFocusedCell: (rowIndex: number, column: string) => (cell = { rowIndex, column }),
    clearFocusedCell: () => (cell = undefined),
    ensureIndexVisible() {},
    // Gives undefined once destroyed, so a cursor that reads the nodes before asking `isDestroyed`
    // would throw.
    getRenderedNodes: () => (isDestroyed ? undefined : nodes),
    isDestroyed: () => isDestroyed,
    forEachNode: (each: (node: object) => void) => nodes.forEach(each),
  }
  const cursor = new Cursor<Row>(library as unknown as Library<Row>, grid, (one, other) => one.name === other.name)
  const come = (start: number, names: string[]) =>
    cursor.exchange(start, named(names), () => names.forEach((name, index) => (nodes[start + index]!.data = { name })))
  const purge = () => {
    cursor.startAnew()
    nodes = names.map((_, rowIndex) => ({ rowIndex }))
  }
  purge()
  come(0, names)
  return {
    cursor,
    come,
    purge,
    destroy: () => (isDestroyed = true),
    goTo: (rowIndex: number) => library.setFocusedCell(rowIndex, 'ID'),
    place: () => cell?.rowIndex,
    hasFocus: () => grid.contains(document.activeElement),
  }
}

test('the cursor goes with its row, also from a place that is blank for the moment, and leaves the grid with one that has gone', () => {
  const inPlace = gridOf(['Ann', 'Ben', 'Cleo', 'Dan'], 2)
  // Cleo moves from place 2 to 1; the next load lacks her altogether, and no place is blank, so
  // the cursor leaves.
  inPlace.come(0, ['Ben', 'Cleo', 'Dan', 'Eva'])
  expect(inPlace.place()).toBe(1)
  inPlace.come(0, ['Ben', 'Dan', 'Eva', 'Finn'])
  expect([inPlace.place(), inPlace.hasFocus()]).toEqual([undefined, false])

  const anew = gridOf(['Ann', 'Ben', 'Cleo', 'Dan'], 0)
  anew.purge()
  // Place 2 is blank now, but Cleo stood there before the purge, so she is the row that is meant.
  anew.goTo(2)
  anew.come(0, ['Ben', 'Cleo', 'Dan', 'Eva'])
  expect(anew.place()).toBe(1)
})

test('while its row may be among those still on their way, the cursor waits for it', () => {
  const { cursor, come, purge, place } = gridOf(['Ann', 'Ben', 'Cleo', 'Dan'], 1)
  purge()
  // Ann now stands at Ben's old place 1, while places 2 and 3 are blank and may still bring him.
  come(0, ['Abe', 'Ann'])
  expect(cursor.isAhead()).toBe(true)
  come(2, ['Ben', 'Cleo'])
  expect([cursor.isAhead(), place()]).toEqual([false, 2])
})

test('rows that come after their grid has gone do nothing', () => {
  const { come, destroy } = gridOf(['Ann', 'Ben'], 1)
  destroy()
  expect(() => come(0, ['Ann', 'Ben'])).not.toThrow()
})
