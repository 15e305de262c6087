/*
 * Drives the cell editors through the calls that a grid makes: init with the cell's parameters,
 * getGui, afterGuiAttached and at last getValue. The helper edit does the first two, puts the
 * element into the document and gives back a function that types. The central rule is that a cell
 * in which nothing was entered returns its very value, whatever it shows. The later tests cover
 * checks and suggestions that ask the server, for which Request stands in, on a fake clock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import type { UI } from '../../UIKit/UI'
import type { UnifyAPI } from '../../MobileUnifyAPI/UnifyAPI'
import BooleanEditor from './BooleanEditor'
import DateEditor from './DateEditor'
import DateEditorWorkstation from './DateEditorWorkstation'
import { SendTimeEditor } from '../../../Controllers/ManualEmail/SendTimeEditor'
import { SelectEditor } from '../Grid/drawn/SelectEditor'
import InCellSelectEditor from './InCellSelectEditor'
import NumberEditor from './NumberEditor'
import TypeAheadEditor from './TypeAheadEditor'
import type { EditorParams, GridCellEditor } from './types'
import ValidationCellEditor from './ValidationCellEditor'

const Request = vi.fn()
const ShowAlert = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as unknown as UnifyAPI)
  provideService('UI', { ShowAlert } as unknown as UI)
  // jsdom knows no popovers.
  Object.assign(HTMLElement.prototype, { showPopover() {}, hidePopover() {} })
  // Vitest runs a function that beforeEach returns after the test.
  return () => vi.useRealTimers()
})

function edit<Editor extends GridCellEditor>(Editor: new () => Editor, value: unknown, params: object = {}) {
  const editor = new Editor()
  const given: Partial<EditorParams> = {
    value,
    data: { ID: 1 },
    column: { getColId: () => 'Email' },
    cellStartedEdit: true,
    formatValue: (shown) => shown,
    stopEditing: vi.fn(),
  }
  editor.init({ ...given, ...params } as never)
  const gui = editor.getGui()
  // Only an element in the document can take the focus, on which afterGuiAttached and the
  // suggestions rely.
  if (gui) document.body.replaceChildren(gui)
  const input = document.querySelector('input')!
  // Replaces the whole text and sends one input event, but no change event, which a browser sends
  // later, on Enter or when the focus leaves.
  const type = (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input', { bubbles: true }))
  }
  return { editor, gui, input, type }
}

const choices = {
  values: [
    { key: 1, name: 'One' },
    { key: 2, name: 'Two' },
  ],
  dataVal: 'key',
  dataLabel: 'name',
}

// The last column is what the field shows, which may differ from the value: null shows as 0 and
// yet comes back as null.
test.each<[string, new () => GridCellEditor, unknown, object, unknown]>([
  ['an empty number begins at 0', NumberEditor, null, {}, '0'],
  ['a number', NumberEditor, 1.5, {}, '1.5'],
  ['a text', ValidationCellEditor, null, {}, ''],
  ['a flag may be a text', BooleanEditor, 'false', { defaultValue: true }, 'false'],
  ['an empty flag shows the default', BooleanEditor, '', { defaultValue: 1 }, 'true'],
  ['or false', BooleanEditor, undefined, {}, 'false'],
  ['a choice by id', InCellSelectEditor, 2, choices, '2'],
  ['a choice by label', InCellSelectEditor, 'Two', choices, '2'],
  ['a choice by record', InCellSelectEditor, { key: 2 }, choices, '2'],
  ['an empty choice', InCellSelectEditor, null, { ...choices, allowEmpty: true }, ''],
  ['a choice that is no longer offered', InCellSelectEditor, 3, { ...choices, allowEmpty: true }, ''],
  ['a value that is no longer offered', SelectEditor, 3, { values: [null, 1] }, ''],
  ['a moment', DateEditorWorkstation, '2026-12-05 14:30:00', {}, '2026-12-05 14:30:00'],
  ['a time', SendTimeEditor, '2026-12-05 14:30:00', {}, '2026-12-05 2:30 pm'],
])('a cell in which nobody enters anything keeps its very value: %s', (_, Editor, value, params, shown) => {
  // As for the other cells of a row that is edited whole: without cellStartedEdit the editor
  // neither empties itself nor takes the focus.
  const { editor, gui } = edit(Editor, value, { ...params, cellStartedEdit: false })
  editor.afterGuiAttached?.()
  const field = gui!.matches('input, select') ? gui! : gui!.querySelector('input')!
  expect((field as HTMLInputElement).value).toBe(shown)
  expect(editor.getValue()).toBe(value)
})

// The text 0 is what null already showed, so getting '0' proves that the input event decides, not
// a comparison of texts.
test('what is entered counts, also if it showed before', () => {
  const { editor, type } = edit(NumberEditor, null)
  type('0')
  expect(editor.getValue()).toBe('0')
})

// The last row has no empty option, so Delete leaves the choice alone and the value stays the
// number 2.
test.each<[string, new () => GridCellEditor, unknown, object, unknown]>([
  ['a number', NumberEditor, 15, {}, ''],
  ['a text', ValidationCellEditor, 'Lang', {}, ''],
  ['a choice that may be empty', InCellSelectEditor, 2, { ...choices, allowEmpty: true }, ''],
  ['no other choice', InCellSelectEditor, 2, choices, 2],
])('Delete empties %s, and the next key takes the place of the whole text', (_, Editor, value, params, expected) => {
  const emptied = edit(Editor, value, { ...params, eventKey: 'Delete' }).editor
  emptied.afterGuiAttached!()
  expect(emptied.getValue()).toBe(expected)

  const { editor, gui } = edit(Editor, value, params)
  editor.afterGuiAttached!()
  expect(gui!.contains(document.activeElement)).toBe(true)
  const { selectionStart, selectionEnd, value: text } = document.activeElement as HTMLInputElement
  // Selects and number inputs have no selection range to compare; for the text Lang it must be 0
  // to 4.
  if (selectionEnd) expect([selectionStart, selectionEnd]).toEqual([0, text.length])
})

// With the clock in 2026, 79 is read as 1979, while a year of four digits stays. The 30th of
// February and a word are no dates and keep their text.
test.each([
  ['4/5/79', '04/05/1979'],
  ['04/05/2031', '04/05/2031'],
  ['2/30/20', '2/30/20'],
  ['soon', 'soon'],
])('a date typed as %s reads %s', (typed, expected) => {
  vi.setSystemTime('2026-06-01')
  const { editor, input, type } = edit(DateEditor, '')
  type(typed)
  input.dispatchEvent(new Event('change'))
  expect(editor.getValue()).toBe(expected)
})

// No change event comes here, so getValue itself must turn the text into a date.
test.each(['01/05/27', '01-05-27', '27-01-05', '1/5/2027'])('Enter right after %s gives the day as the column writes it', (typed) => {
  vi.setSystemTime('2026-06-01')
  const { editor, type } = edit(DateEditorWorkstation, '')
  type(typed)
  expect(editor.getValue()).toBe('2027-01-05')
})

test('a text is checked once typing rests, and never begins with an apostrophe', async () => {
  const { editor, gui, type } = edit(ValidationCellEditor, 'old')
  type("'x")
  await vi.advanceTimersByTimeAsync(600)
  expect(editor.getValue()).toBe('old')
  expect(Request).not.toHaveBeenCalled()

  Request.mockResolvedValueOnce({ success: false }).mockResolvedValueOnce({ success: true })
  // Three inputs without a pause make one request, with the last text, whose ampersand is sent as
  // %26.
  for (const text of ['a', 'a&', 'a&b']) type(text)
  await vi.advanceTimersByTimeAsync(500)
  expect(Request.mock.calls.map((call) => call.slice(0, 2))).toEqual([
    ['ManageUsers\\EditUserValidator', { ind: { ID: 1 }, value: 'a%26b', field: 'Email' }],
  ])
  expect(gui!.textContent).toBe('Invalid')
  type('ab')
  await vi.advanceTimersByTimeAsync(500)
  expect(gui!.querySelector('[aria-label="Valid"]')).not.toBeNull()
})

test('only a picked suggestion becomes the value', async () => {
  const before = { id: '7', name: 'Ada' }
  const { editor, gui, type } = edit(TypeAheadEditor, before, {
    source: 'Samples\\FindPeople',
    dataVal: 'ID',
    dataLabel: 'Name',
    minChars: 3,
  })
  const items = () => [...gui!.querySelectorAll('li')]
  Request.mockResolvedValue({ success: true, payload: [{ ID: 3, Name: '<i>Ben</i> Carver (Ben)' }] })
  // Suggestions are shown only while the input has the focus.
  editor.focusIn()
  type('be')
  expect(Request).not.toHaveBeenCalled()
  // The parenthesis would break the search pattern for the bold words if it weren't escaped.
  type('Ben (')
  await vi.advanceTimersByTimeAsync(0)
  expect(Request.mock.calls[0]!.slice(0, 2)).toEqual(['Samples\\FindPeople', { searchText: 'ben (' }])
  expect([...items()[0]!.querySelectorAll('b')].map((bold) => bold.textContent)).toEqual(['Ben', '(', 'Ben'])
  // The tags in the name must appear as text, not become an element.
  expect(items()[0]!.querySelector('i')).toBeNull()
  expect(editor.getValue()).toEqual(before)
  items()[0]!.click()
  expect(editor.getValue()).toEqual({ id: '3', name: '<i>Ben</i> Carver (Ben)' })

  Request.mockResolvedValue({ success: false, message: 'No.' })
  // Typing on drops the earlier pick, so the value falls back to the one that the cell began with.
  type('other')
  await vi.advanceTimersByTimeAsync(0)
  expect(editor.getValue()).toEqual(before)
  expect(ShowAlert).toHaveBeenCalledWith('No.')
  expect(edit(TypeAheadEditor, null, { source: 'Samples\\FindPeople' }).gui).toBeUndefined()
})
