/*
 * Checks what follows when the session is lost or its person unknown: either the log-in page
 * opens, or the page stays and calls are refused. The tests call the members of consequences,
 * which are filled anew before each test, and openPage is mocked so that nothing really leaves.
 * One mounted component plays the screen that may hold entries.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { consequences } from '#app/Services/MobileUnifyAPI/failures'
import { readToSave } from '#app/Services/MobileUnifyAPI/saving'
import type { Individual } from '#contract/Menu'
import { broadcast } from '#framework/events'
import { navigation } from '#framework/navigation'
import { holdEntries } from '#framework/screens'
import { root } from '#framework/root'
import { askForSignIn, leadToLogin } from './failedCalls'

const openPage = vi.fn()
let isTyped = false
/**
 * holdEntries gets a function, so a test can switch isTyped long after the mounting.
 */
const screen = { setup: () => holdEntries(() => isTyped), render: () => null }
createApp(screen).mount(document.createElement('div'))

beforeEach(() => {
  vi.spyOn(navigation, 'openPage').mockImplementation(openPage)
  openPage.mockClear()
  navigation.current.path = '/events'
  // With a record, even an empty one, actsForOther looks at the root and not at the cookies.
  root.RootData = {}
  // Each call starts with a stays of its own that is false, so a refusal in one test doesn't reach
  // the next.
  leadToLogin()
})

const read = () => consequences.lostSession('Events\\EventList', {})
const reportTime = () => consequences.lostSession('Learn\\SaveLearnItemViewTime', {})

test.each([
  ['a read', read],
  ['what the app writes by itself', reportTime],
])('after %s a lost session leads to the log-in page, which leads back', (_, call) => {
  // Must not be awaited: the promise of a call that leads to the log-in never settles, and the
  // test would hang.
  void call()
  expect(openPage.mock.calls).toEqual([['/login?return=%2Fevents']])
})

test('whoever acted for somebody begins at the start: the page would be back for their own organisation', () => {
  root.RootData = { Individual: { SpoofedByAdmin: true } as Individual }
  void read()
  expect(openPage.mock.calls).toEqual([['/login']])
})

test('while it is unknown who has signed in, the page stays only for what somebody has typed', () => {
  const ask = (endpoint: 'Events\\EventList' | 'Events\\EventSeriesSave') => consequences.unknownPerson(endpoint, {})
  const refusal = { success: false, message: expect.stringContaining("It isn't known yet who is signed in.") as string }
  // The same read is asked twice: it gets no refusal at first, but the save in between sets stays,
  // and then it is refused too.
  expect(ask('Events\\EventList')).toBeUndefined()
  expect(ask('Events\\EventSeriesSave')).toMatchObject(refusal)
  expect(ask('Events\\EventList')).toMatchObject(refusal)
})

// The rows take the conditions of keepsPage one by one: an endpoint that saves, a read within
// readToSave, and a screen with entries.
test.each<[string, () => unknown]>([
  ['a write', () => consequences.lostSession('Events\\EventSeriesSave', {})],
  ['the read before a write', () => readToSave(async () => read())],
  [
    'any call while a screen holds entries',
    () => {
      isTyped = true
      const answer = read()
      // Reset before the answer is checked, so the second read is refused because of stays alone.
      isTyped = false
      return answer
    },
  ],
])('after %s the page stays, and all calls are refused until one finds a session', async (_, call) => {
  const refusal = { success: false, message: 'You have been signed out. Sign in in another window, then save again.' }
  expect(await call()).toMatchObject(refusal)
  expect(read()).toMatchObject(refusal)
  expect(openPage).not.toHaveBeenCalled()
  consequences.foundSession()
  void read()
  expect(openPage).toHaveBeenCalledOnce()
})

test('who goes on to another screen after a refused write is led to the log-in page', () => {
  expect(consequences.lostSession('Events\\EventSeriesRegister', {})).toMatchObject({ success: false })
  // Entering a screen clears stays, so the next read is free to leave.
  broadcast('viewEnter', 'app.dashboard')
  void read()
  expect(openPage).toHaveBeenCalledOnce()
})

test('an api page asks for a sign-in, but not in the place of what was typed', () => {
  // Replaces the handlers from beforeEach: leaving now sets needsSignIn and opens no page.
  askForSignIn()
  expect(consequences.lostSession('AddActivity\\AddReportActivity', {})).toMatchObject({ success: false })
  expect(root.needsSignIn).toBeUndefined()
  broadcast('viewEnter', 'app.dashboard')
  void read()
  expect(root.needsSignIn).toBe(true)
})
