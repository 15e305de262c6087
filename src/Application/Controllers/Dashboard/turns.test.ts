/*
 * Runs the phone's card turns on fake timers, from nobody being known until all cards show.
 */
import { expect, test, vi } from 'vitest'
import { broadcast } from '#framework/events'
import { root } from '#framework/root'
import { useCardTurns } from './turns'

test('cards start once somebody is known; each has 3 s from its asking, and one that never asks is passed over', async () => {
  vi.useFakeTimers()
  const { cards, shown, hasStarted } = useCardTurns()
  const lastShown = async (milliseconds: number) => {
    await vi.advanceTimersByTimeAsync(milliseconds)
    return cards[shown.value - 1]
  }
  expect(cards.some(hasStarted)).toBe(false)

  root.RootData = { Individual: { EmployeeID: 101 } as never }
  expect(await lastShown(2000)).toBe('announcements-card')
  // Asking at 2000 ms starts this card's 3 s anew: it is still waited for at 4900 ms, and passed
  // over by 5100 ms.
  broadcast('cardAsks', 'earnings-card')
  expect(await lastShown(2900)).toBe('earnings-card')
  expect(await lastShown(200)).toBe(cards.at(-1))
})
