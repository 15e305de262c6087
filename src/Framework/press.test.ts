/*
 * Sends pointer and key events to the window under fake timers and checks when `afterRelease` lets
 * a change run.
 */
import { expect, test, vi } from 'vitest'
import { afterRelease } from './press'

test('a change waits for the press that left its field, and for no press whose end nobody hears of', () => {
  vi.useFakeTimers()
  const changes: string[] = []
  const leave = (field: string) => afterRelease(() => changes.push(field))
  const happen = (...types: string[]) => types.forEach((type) => window.dispatchEvent(new Event(type)))

  happen('pointerdown')
  leave('first')
  happen('pointerup')
  // Short of the 400 ms after which a release counts without a click. The next press clears that
  // timer, so the 1000 ms below run nothing.
  vi.advanceTimersByTime(300)
  happen('pointerdown')
  vi.advanceTimersByTime(1000)
  expect(changes).toEqual([])
  happen('pointerup', 'click')
  expect(changes).toEqual(['first'])

  // The key ends the press, so the change runs at once.
  happen('pointerdown', 'keydown')
  leave('second')
  expect(changes).toEqual(['first', 'second'])
})
