/*
 * Draws the renderers into the document and checks their text, icons and callbacks. Most tests go
 * through one helper that runs init before getGui, the order the renderers need, since init builds
 * the element. The filter has its own test, because its init takes a callback instead of a cell.
 */
import { expect, test, vi } from 'vitest'
import { plainPlace } from '../Grid/drawn/outline'
import BooleanFilter from './BooleanFilter'
import CheckboxRenderer from './CheckboxRenderer'
import DateRenderer from './DateRenderer'
import EmailRenderer from './EmailRenderer'
import EmailToolTip from './EmailToolTip'
import FileCellRenderer from './FileCellRenderer'
import LeaderboardRenderer from './LeaderboardRenderer'
import { LoadingScreenOverlay } from './LoadingScreenOverlay'

/**
 * Params come last in the spread, so a test can replace the default place or data. The body holds
 * just the element drawn last, or nothing if the renderer has none.
 */
function draw(Renderer: new () => { init(params: never): void; getGui(): HTMLElement | undefined }, params: object) {
  const renderer = new Renderer()
  renderer.init({ place: plainPlace, data: {}, ...params } as never)
  const gui = renderer.getGui()
  document.body.replaceChildren(...(gui ? [gui] : []))
  return gui
}
/**
 * Icons are told apart by the outline of their first path.
 */
const shapeIn = (gui: HTMLElement | undefined) => gui!.querySelector('path')!.getAttribute('d')

// The late hour must not move the date to the next day. The address with a tag in it would lose
// that tag from textContent if it were parsed as HTML. A date of null still gives an empty
// element, while a tip without a value gives none.
test.each<[new () => { init(params: never): void; getGui(): HTMLElement | undefined }, object, string | undefined]>([
  [DateRenderer, { value: '2023-03-01 23:30:00' }, '03/01/2023'],
  [DateRenderer, { value: null }, ''],
  [EmailRenderer, { value: '<b>@example.com', data: { BounceDetected: '2026-01-01' } }, '<b>@example.com'],
  [EmailToolTip, { value: '2026-01-01' }, 'Bounce Detected on: 2026-01-01'],
  [EmailToolTip, { value: undefined }, undefined],
  [LoadingScreenOverlay, {}, 'Loading...'],
])('%o shows plain text', (Renderer, params, text) => {
  expect(draw(Renderer, params)?.textContent).toBe(text)
})

test('a file has the icon of its kind, a record without a date that of a folder', () => {
  const iconOf = (value: string, record?: object) => shapeIn(draw(FileCellRenderer, { value, place: { ...plainPlace, record } }))
  const file = { dateModified: '2026-01-01' }
  const text = iconOf('README', file)
  // Without a dot the whole name counts as the extension, so 'xls' gets the table icon. The lookup
  // is case-sensitive, so 'CSV' falls back to the document icon.
  expect(iconOf('a.csv', file)).toBe(iconOf('xls', file))
  expect(iconOf('a.CSV', file)).toBe(text)
  expect(iconOf('only a path')).toBe(text)
  // Four shapes: document, table, archive and folder. The record without a date is a folder
  // although its name ends in csv.
  expect(new Set([text, iconOf('a.csv', file), iconOf('a.pgp', file), iconOf('a.csv', {})])).toHaveProperty('size', 4)
})

test('a competitor shows a medal or a place, a team its toggle', () => {
  const parent = { ...plainPlace, group: true }
  expect(
    draw(LeaderboardRenderer, { data: { Place: 1 } })!
      .querySelector('svg')!
      .getAttribute('aria-label'),
  ).toBe('gold medal')
  expect(draw(LeaderboardRenderer, { data: { Place: 4 }, value: 7 })!.textContent).toBe('4 7')
  expect(
    draw(LeaderboardRenderer, { data: { PlaceInTeam: 2, FullName: 'Ben' }, place: { ...plainPlace, level: 1, parent } })!.textContent,
  ).toBe('2 Ben')

  const setExpanded = vi.fn()
  // The team's own data is empty: its medal comes from the TeamPlace of its first leaf.
  const team = draw(LeaderboardRenderer, { value: 'Red', place: { ...parent, leaves: [{ TeamPlace: 2 }], setExpanded } })!
  expect(team.querySelector('svg')!.getAttribute('aria-label')).toBe('silver medal')
  team.querySelector('button')!.click()
  expect(setExpanded).toHaveBeenCalledWith(true)
})

test('a tick is told to the column', () => {
  const changeListener = vi.fn()
  const gui = draw(CheckboxRenderer, { value: true, changeListener })!
  expect(gui.textContent).toBe('true')
  gui.querySelector('input')!.click()
  // The click unticks the box, yet the params still hold true, as the row isn't changed.
  expect(changeListener.mock.calls[0]![1]).toMatchObject({ value: true })
})

test('the filter for flags keeps true, false or all', () => {
  const filter = new BooleanFilter()
  const filterChangedCallback = vi.fn()
  filter.init({ filterChangedCallback })
  document.body.replaceChildren(filter.getGui())
  const [yes, no] = filter.getGui().querySelectorAll('input')
  const passing = () => [true, 1, 0, '0', '', false, null].filter((CyberFiltered) => filter.doesFilterPass({ data: { CyberFiltered } }))
  yes!.click()
  expect(passing()).toEqual([true, 1])
  no!.click()
  expect(passing()).toEqual([0, '0', '', false])
  expect(filter.getModel()).toEqual({ filterType: 'boolean', type: 'equals', filter: 'false', value: 'false' })
  filter.getGui().querySelector('button')!.click()
  expect([filter.getModel(), passing().length]).toEqual([null, 7])
  // One call for each click: true, false and clear.
  expect(filterChangedCallback).toHaveBeenCalledTimes(3)
})
