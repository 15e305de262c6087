/*
 * Checks how long a newly opened box ignores the keys of someone who was typing; `dispatchEvent`
 * gives false for an ignored key.
 */
import { expect, test, vi } from 'vitest'
import { openBox } from './dialogs'

test.each([
  ['input', ' ', [false, false, true, true]],
  ['input', 'Enter', [false, true, true, true]],
  ['select', ' ', [true, true, true, true]],
])('of whoever is at an %s when a box opens and goes on with "%s", these keys count in it: %s', (place, key, expected) => {
  const [before, box] = [document.createElement(place), document.createElement('dialog')]
  document.body.append(before, box)
  before.focus()
  openBox(box)
  const counts = (pause: number) => {
    vi.setSystemTime(Date.now() + pause)
    return box.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }))
  }
  // The pauses add up: a space at 400 ms restarts the wait, Enter doesn't and so counts at 800.
  expect([400, 400, 600, 100].map(counts)).toEqual(expected)
})
