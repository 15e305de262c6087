/*
 * Follows calls from `maskedCall`, `deleteRecord` and `useLoad` to what they tell, broadcast, drop
 * from the cache and report. A stubbed `UnifyAPI` holds every request open until the test ends it
 * through `end`, so replies can come late, out of order or not at all. The stubbed `UI` runs
 * masked work straight away and records alerts; masks themselves are not tested here.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { on } from '#framework/events'
import { provideService } from '#framework/modules'
import { beginContext } from '../MobileUnifyAPI/context'
import { consequences } from '../MobileUnifyAPI/failures'
import type { UnifyAPI } from '../MobileUnifyAPI/UnifyAPI'
import { deleteRecord, isRefused } from './deleteRecord'
import { createDraft } from './draft'
import { maskedCall } from './maskedCall'
import { useLoad } from './useLoad'

const yes = (payload = {}) => ({ success: true, payload })
const no = { success: false, message: 'Not yours.' }

/** Ends the calls, in the order in which they were sent: with a reply, or with a failure. */
let end: ((outcome: object) => void)[]
const ShowAlert = vi.fn()
const ClearCachedData = vi.fn()
const changed = vi.fn()
// Registered once for the whole file; `clearAllMocks` sets its count back before each test.
on('activitiesChanged', changed)

beforeEach(() => {
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  end = []
  // The error handler is the seventh argument, as `maskedCall` passes it. An `Error` as outcome
  // goes to that handler, whose result becomes the reply, so a lost call gives `undefined` and
  // doesn't throw.
  const Request = async (...[endpoint, , , , , , errorHandler]: Parameters<UnifyAPI['Request']>) => {
    const outcome = await new Promise((resolve) => end.push(resolve))
    return outcome instanceof Error ? errorHandler?.(outcome, endpoint, {}) : outcome
  }
  provideService('UnifyAPI', { Request, ClearCachedData } as never)
  provideService('UI', { ShowAlert, HideMask() {}, masked: (work: () => unknown) => work() } as never)
})

// A refusal is certain: nothing is broadcast, and the cached reply is dropped so that the next try
// asks again. A failure is not: the write may have gone through, so the change is broadcast as
// after a success.
test.each([
  ['a success', yes(), { told: [], changes: 1, drops: 0, reports: 0 }],
  ['a refusal', no, { told: ['Not yours.'], changes: 0, drops: 1, reports: 0 }],
  ['a failure', new Error('lost'), { told: ['It may be saved.'], changes: 1, drops: 0, reports: 1 }],
])('a write after %s', async (_, outcome, expected) => {
  const call = maskedCall('MenuBadges', {}, { onFailure: 'It may be saved.', changes: ['activitiesChanged'] })
  end[0]!(outcome)
  expect(await call).toBe(outcome instanceof Error ? undefined : outcome)
  expect({
    told: ShowAlert.mock.calls.flat(),
    changes: changed.mock.calls.length,
    drops: ClearCachedData.mock.calls.length,
    reports: vi.mocked(console.error).mock.calls.length,
  }).toEqual(expected)
})

// The key changes only once the record is known to be stored. After a lost reply or a plain
// refusal it stays, so that a second try can't create a second record. `AlreadyDone` comes with
// `success: false`, so it renews the key and still calls `findOut`.
test.each([
  ['a success', yes(), { isKept: false, findsOut: 0 }],
  ['no reply', new Error('lost'), { isKept: true, findsOut: 1 }],
  ['a refusal', no, { isKept: true, findsOut: 1 }],
  ['hearing that the earlier one went through', { ...no, AlreadyDone: true }, { isKept: false, findsOut: 1 }],
])('a draft after %s', async (_, outcome, expected) => {
  const [draft, findOut] = [createDraft(), vi.fn()]
  const { key } = draft
  const call = maskedCall('MenuBadges', {}, { draft, findOut })
  end[0]!(outcome)
  await call
  expect({ isKept: draft.key === key, findsOut: findOut.mock.calls.length }).toEqual(expected)
})

// Two requests go out in turn: the deletion, which is refused each time, then the look at the
// record. Only a refusal of the second means that the record is gone; one that comes from an ended
// session proves nothing.
test.each([
  ['is refused too', no, true],
  ['is there still', yes(), false],
  ['cannot be asked for, since the session has ended', { ...no, IsAuthenticated: false }, false],
])('after a refused deletion the record %s', async (_, found, isGone) => {
  const deletion = deleteRecord('Events\\EventSeriesDelete', {} as never, { isGone: () => isRefused('Events\\EventSingle', {} as never) })
  for (const [at, outcome] of [no, found].entries()) {
    // The second request is sent only after the first reply has been dealt with, so its entry in
    // `end` has to be waited for.
    await vi.waitFor(() => expect(end).toHaveLength(at + 1))
    end[at]!(outcome)
  }
  expect(await deletion).toBe(isGone)
})

// `failed` goes true, false, false, true. The failed refresh leaves it alone, since the list still
// shows what the second load brought. The last load fails too, but after a success the error
// screen stays closed, so its count remains 1.
test('only the first load opens the error screen, and a failed refresh changes nothing', async () => {
  const errorScreen = (consequences.failure = vi.fn())
  const list = effectScope().run(() => useLoad('MenuBadges', { show() {}, errorScreen: true }))!
  const seen = []
  const lost = new Error('lost')
  for (const [ask, outcome] of [
    [list.load, lost],
    [list.load, yes()],
    [list.refresh, lost],
    [list.load, lost],
  ] as const) {
    const asked = ask()
    end.at(-1)!(outcome)
    await asked
    seen.push(list.failed)
  }
  expect([seen, errorScreen.mock.calls.length, ShowAlert.mock.calls]).toEqual([[true, false, false, true], 1, []])
})

/**
 * The scope plays the screen: `useLoad` is created inside it, and `screen.stop()` is the screen's
 * end.
 */
function screenLoad() {
  const screen = effectScope()
  const show = vi.fn()
  return { screen, show, list: screen.run(() => useLoad('MenuBadges', { show, onFailure: 'No list.' }))! }
}

// The newer load is refused before the older one succeeds. The late `{ old: 1 }` must neither be
// shown nor clear `failed`, and both loads give false.
test('the newest load wins, and a refused one can be tried again', async () => {
  const { list, show } = screenLoad()
  const [older, newer] = [list.load(), list.load()]
  end[1]!(no)
  end[0]!(yes({ old: 1 }))
  // The entries are evaluated from left to right, so `failed` and `loading` are read after both
  // loads have ended.
  expect([await older, await newer, list.failed, list.loading]).toEqual([false, false, true, false])
  expect(ClearCachedData).toHaveBeenCalledOnce()

  const again = list.load()
  end[2]!(yes({ fresh: 1 }))
  expect([await again, list.failed, show.mock.calls, ShowAlert.mock.calls]).toEqual([true, false, [[{ fresh: 1 }]], [['Not yours.']]])
})

// Each way of leaving is tried with a success, a refusal and a failure. The alerts aren't cleared
// between the rounds, so one from an earlier round would show up as well.
test.each(['screen', 'member'])('a load shows and tells nothing once its %s has gone', async (gone) => {
  for (const outcome of [yes(), no, new Error('lost')]) {
    const { screen, list, show } = screenLoad()
    const load = list.load()
    if (gone === 'screen') screen.stop()
    else beginContext()
    end.at(-1)!(outcome)
    expect([await load, show.mock.calls, ShowAlert.mock.calls]).toEqual([false, [], []])
  }
})
