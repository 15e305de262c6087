/*
 * Runs the tracker on a fake clock with a cleared localStorage and a position request that fails,
 * while the tests hand in positions themselves. The stay usually begins 600 seconds ago, so the
 * duration a handler gets is 600 plus the seconds that have passed since. The tracker keeps its
 * run in module state, so each test must end with a stop, or the next start would be ignored. The
 * last table checks the area test alone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { EmpActivity } from '#contract/AddActivity'
import { createMobileStorage } from '#app/Services/MobileServices/MobileStorage'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { backgroundLocation } from '#platform/background-location'
import { IsWithinDistanceOrBounds } from './area'
import { onLocationProcess, Start, Stop } from './tracker'

const [inArea, outOfArea] = [vi.fn(), vi.fn()]
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
/**
 * One degree of latitude is about 111,190 metres, so 500 metres north is 45 + 0.0045 degrees.
 */
const seen = (metresNorth: number, accuracy = 10) => onLocationProcess(45 + metresNorth / 111_190, -122, accuracy)
const ends = (handler: typeof inArea) => handler.mock.calls.filter(([, , completed]) => completed).map(([, duration]) => duration as number)
const stored = () => Object.keys(localStorage).filter((key) => key.includes('TimeBomb'))

async function start(secondsAgo = 600, activityID = 7) {
  Start(activityID, inArea, outOfArea, 45, -122, Date.now() - secondsAgo * 1000, {} as EmpActivity)
  // Passing no time still lets the promises that wait on the storage settle.
  await pass(0)
}

/** The same member is there afterwards, but this run of the tracker is not. */
function closeApp() {
  // The context has to change before the stop, or the stop would still count as the member's own
  // and take the stored timer with it.
  beginContext()
  Stop()
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  root.RootData = { Individual: { EmployeeID: 101 } as never }
  provideService('MobileStorage', createMobileStorage())
  provideService('UnifyAPI', { GetAPIparamsForGeo: () => ({}) } as never)
  // Code 2 isn't fatal, so the requests made each minute fail without ending the run.
  vi.spyOn(backgroundLocation, 'currentPosition').mockRejectedValue({ code: 2 })
})

afterEach(() => {
  Stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.clearAllMocks()
})

test('who comes back in time stays checked in; who stays away leaves once, as of the first position outside', async () => {
  await start()
  seen(500)
  await pass(100)
  expect(stored()).toHaveLength(3)
  // An accuracy of 651 metres is one over the limit, so this position doesn't disarm the timer;
  // the next one, 190 metres away, does.
  seen(0, 651)
  seen(190)
  await pass(200)
  expect([stored(), ends(outOfArea)]).toEqual([[], []])

  seen(500)
  await pass(60)
  seen(900)
  await pass(600)
  expect([stored(), ends(outOfArea)]).toEqual([[], [900]])
})

test('the anchor follows at first, reports are throttled, and the cap ends the stay', async () => {
  await start(50)
  seen(5000)
  await pass(60)
  seen(5000)
  seen(5009)
  expect(inArea).toHaveBeenCalledTimes(2)
  // 50 + 60 + 10,691 is 10,801 seconds, one past the cap, and is reported as 10,800.
  await pass(10_691)
  seen(5000)
  expect([ends(inArea), ends(outOfArea)]).toEqual([[10_800], []])
})

test.each([
  ['at once after five minutes', 300, 7, 0, [600]],
  ['not before its time after one', 60, 7, 55, []],
  ['in its time after one', 60, 7, 61, [600]],
  ['never for another check-in', 300, 8, 300, []],
])('a timer that outlived the app runs out %s', async (_, closed, activityID, open, expected) => {
  await start()
  seen(500)
  await pass(2)
  closeApp()
  await pass(closed)
  // This is the same start time as before the closing, so the end is still reported as of second
  // 600. With 60 seconds closed, nothing has ended 117 seconds after the position outside, but
  // after 123 it has.
  await start(602 + closed, activityID)
  await pass(open)
  expect(ends(outOfArea)).toEqual(expected)
})

test('a stop disarms a timer that is about to be armed, and spares the next run; a failed start can be repeated', async () => {
  await start()
  seen(500)
  Stop()
  // The spy misses the first call of the Stop above and would count only the delayed one, which
  // must not come because a new run exists by then.
  const stop = vi.spyOn(backgroundLocation, 'stop')
  const starts = vi.spyOn(backgroundLocation, 'start').mockRejectedValueOnce(new Error('busy'))
  await start()
  await start()
  await pass(300)
  expect([stored(), ends(outOfArea), stop.mock.calls.length, starts.mock.calls.length]).toEqual([[], [], 0, 2])
})

test.each([
  [200, [9, 9], true],
  [200.5, [9, 9], false],
  [500, [1, 1], true],
  [500, [0, 2], true],
  [500, [3, 2], false],
] as const)('%d m away at %j is in the area: %s', (distance, point, expected) => {
  expect(IsWithinDistanceOrBounds(distance, [...point], 'POLYGON((0 0, 4 0,2 2,4 4, 0 4,0 0))')).toBe(expected)
})
