/*
 * Runs `startVisit` under fake timers against a `UnifyAPI` that records each report in `sent` and
 * answers after `replyAfter` seconds. Every test moves the clock by whole stretches with `pass`
 * and then compares the exact list of reports.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ParamsOf } from '#contract/endpoints'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { startVisit } from './visit'

/** Item, seconds and view id of each report. */
let sent: [number, number, string | null][]
let replyAfter: number
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  sent = []
  replyAfter = 0
  async function Request(_: string, report: ParamsOf<'Learn\\SaveLearnItemViewTime'>) {
    // `push` returns the new length, so the first report without an id is answered with "view 1".
    // An id that was sent comes back unchanged.
    const count = sent.push([report.learnContentItemID, report.viewSecs, report.learnContentViewIDLong])
    await new Promise((resolve) => setTimeout(resolve, replyAfter * 1000))
    return { success: true, payload: { LearnContentViewIDLong: report.learnContentViewIDLong ?? `view ${count}` } }
  }
  provideService('UnifyAPI', { Request } as never)
  provideService('UI', {} as never)
})
afterEach(() => vi.useRealTimers())

// The reply comes at 27 seconds, so the reports of 20 and 25 seconds wait until then and go out
// with its id. The second item runs from 25 to 29 and reports its 4 seconds without one.
test('reports wait for the id of a slow first one, and the next item never gets it', async () => {
  replyAfter = 17
  const first = startVisit(1, false)
  await pass(25)
  first.end()
  const second = startVisit(2, false)
  await pass(4)
  second.end()
  await pass(60)
  expect(sent).toEqual([
    [1, 10, null],
    [1, 20, 'view 1'],
    [1, 25, 'view 1'],
    [2, 4, null],
  ])
})

test('time in the background is neither counted nor reported', async () => {
  const visit = startVisit(1, false)
  await pass(3)
  broadcast('appPaused')
  await pass(60)
  broadcast('appResumed')
  await pass(2)
  // A second resume finds no pause to add, so the total stays at 3 + 2 = 5 seconds.
  broadcast('appResumed')
  visit.end()
  await pass(0)
  expect(sent.map(([, seconds]) => seconds)).toEqual([3, 5])
})

test('a video reports only what has played, under one id', async () => {
  const visit = startVisit(1, true)
  await pass(15)
  // A hundred updates of 0.25 seconds play from second 15 to 40. The timer fires at 20, 30 and 40,
  // when 5, 15 and 25 seconds have played; the pause of the app and the end repeat 25.
  for (let update = 0; update < 100; update++) {
    visit.videoMoved()
    await pass(0.25)
  }
  visit.videoPaused()
  await pass(20)
  broadcast('appPaused')
  broadcast('appResumed')
  visit.end()
  await pass(0)
  expect(sent).toEqual([[1, 5, null], ...[15, 25, 25, 25].map((seconds) => [1, seconds, 'view 1'])])
})

test('nothing goes out in the name of the next member', async () => {
  const visit = startVisit(1, false)
  await pass(5)
  beginContext()
  visit.end()
  await pass(20)
  expect(sent).toEqual([])
})
