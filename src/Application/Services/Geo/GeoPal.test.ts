/*
 * Runs GeoPal's searches against a faked position source and a fake clock, and checks which
 * callback fires, with what, and after how many requests. GeoPal holds its search in module state
 * that outlives a test, so each test advances the clock until its searches have ended.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { position } from '#platform/position'
import { GeoPal } from './GeoPal'

const at = (accuracy: number) => ({ latitude: 45, longitude: -122, accuracy })
const [found, failed] = [vi.fn(), vi.fn()]

/** The device gives these in turn, and the last one from then on; a number is the code of an error. */
const answer = (...answers: (ReturnType<typeof at> | number)[]) =>
  vi.spyOn(position, 'current').mockImplementation(() => {
    // The last answer is never shifted out, so a single `at(900)` serves every retry.
    const next = answers.length > 1 ? answers.shift()! : answers[0]!
    return typeof next === 'number' ? Promise.reject({ code: next }) : Promise.resolve(next)
  })

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.resetAllMocks()
})

// Retries wait 3 s, 4 s, 5 s and so on, so the last case asks at 0, 3, 7, 12, 18, 25, 33, 42, 52,
// 63 and 75 s; the next would fall at 88 s, past the 80 s limit, hence 11.
test.each([
  ['200 m are accurate enough, 200.1 m not', [at(200.1), at(200)], [[45, -122, 200, 'fused']], [], 2],
  ['after an error it does without high accuracy', [3, at(20)], [[45, -122, 20, 'gps']], [], 2],
  ['the second denial ends it', [1], [], [[false, undefined]], 2],
  ['the overall limit ends it with the last position', [at(900)], [], [[false, at(900)]], 11],
])('%s', async (_, answers, successes, failures, requests) => {
  const asked = answer(...answers)
  GeoPal.Start(found, failed, true)
  await vi.advanceTimersByTimeAsync(200_000)
  expect([found.mock.calls, failed.mock.calls, asked.mock.calls.length]).toEqual([successes, failures, requests])
  expect(asked.mock.calls.slice(0, 2).map(([{ timeout }]) => timeout)).toEqual([20_000, 20_000])
})

test("a search that waits leaves the screen's own alone, and follows it", async () => {
  answer(at(900), at(10), at(5000))
  const logged = vi.fn()
  GeoPal.Start(found, failed, true)
  // Without `useAccuracy` even 5000 m is accepted, so the waiting search ends with its first
  // answer.
  GeoPal.whenIdle(() => GeoPal.Start(logged, failed, false, true, false))
  await vi.advanceTimersByTimeAsync(3000)
  expect([found.mock.calls, logged.mock.calls]).toEqual([[[45, -122, 10, 'fused']], [[45, -122, 5000, 'gps']]])
})
