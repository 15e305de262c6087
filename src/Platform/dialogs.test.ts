import { expect, test, vi } from 'vitest'
import { openBox } from './dialogs'

test.each([
  ['input', [false, false, true, true]],
  ['select', [true, true, true, true]],
])('of whoever is at an %s when a box opens, these keys count in it: %s', (place, expected) => {
  const [before, box] = [document.createElement(place), document.createElement('dialog')]
  document.body.append(before, box)
  before.focus()
  openBox(box)
  const counts = (pause: number) => {
    vi.setSystemTime(Date.now() + pause)
    return box.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', cancelable: true }))
  }
  expect([400, 400, 600, 100].map(counts)).toEqual(expected)
})
