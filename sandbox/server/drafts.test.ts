/*
 * Calls `answerOnce` with a small handler that writes texts into an array, so that the array shows
 * what really reached the handler. Person, handle, endpoint and key can be set for each call,
 * since they make up the name of a draft. Drafts and array start empty for each test, while edits
 * registered with `editsOnRepeat` stay.
 */
import { beforeEach, expect, test } from 'vitest'
import type { UnifyRequest } from '#contract/envelope'
import '../areas/index'
import { ok, refuse, type Call } from './answers'
import { answerOnce, editsOnRepeat } from './drafts'
import { resetAll } from './state'

let stored: string[]
beforeEach(() => {
  resetAll()
  stored = []
})

async function store(params: unknown) {
  const { text, place = stored.length, reply } = params as { text: string; place?: number; reply?: object }
  await Promise.resolve()
  if (!text) return refuse('Empty.')
  stored[place] = text
  return ok({ place, ...reply })
}

/**
 * Even a repeat has another `ts`. It still counts as the same call, because members of the
 * envelope are left out of the hashed entries.
 */
let ts = 0
const send = (text: string, { svc = 'Post', draftKey = 'one', employeeID = 1, handle = '', ...more } = {}) =>
  answerOnce(
    { svc, draftKey, text, ts: ts++, ...more } as unknown as UnifyRequest,
    { session: { employeeID, handle }, cookies: {}, files: {} } as Call,
    store,
  )

test('the same call again gets the first reply, also while that is still being made', async () => {
  const replies = [...(await Promise.all([send('a'), send('a')])), await send('a')]
  expect([stored, replies]).toEqual([['a'], Array(3).fill(ok({ place: 0 }))])
})

test('a key is one person’s, and a refusal does not use it up', async () => {
  await send('')
  await send('a')
  await send('a', { employeeID: 2 })
  await send('a', { draftKey: 'two' })
  expect(stored).toEqual(['a', 'a', 'a'])
})

test('a sign-up stays the same call, although it signs somebody in', async () => {
  // By the second call `employeeID` has gone from 0 to 1, as if the first had signed somebody in.
  // The handle names the owner here, so the call is still a repeat.
  const signUp = (handle: string) => send('a', { svc: 'Auth\\AuthSignUp', handle, employeeID: stored.length })
  await signUp('mine')
  await signUp('mine')
  await signUp('another')
  expect(stored).toEqual(['a', 'a'])
})

test('changed entries are refused, unless the call can edit the first record', async () => {
  await send('a')
  expect(await send('b')).toMatchObject({ success: false, AlreadyDone: true })

  editsOnRepeat('Save' as never, (_, first) => first)
  // The edit adds `place: 1` from the first reply. The empty text is refused and leaves the draft
  // as it was, 'd' replaces 'c', and the last 'c' is compared with 'd', so it is written again.
  for (const text of ['c', '', 'd', 'c']) await send(text, { svc: 'Save' })
  expect(stored).toEqual(['a', 'c'])
})

test.each([
  [
    'Events\\EventSeriesSave',
    { eventSeries: {} },
    { eventSeries: { EventSeriesID: 3, EventOccurrences: [] }, reply: { EventOccurrences: [] } },
  ],
  ['Surveys\\SurveySave', { survey: {} }, { survey: { SurveyIDLong: 'three' } }],
  ['CompanySettings\\Fulfillment\\SaveFulfillmentSetting', { fulfillment: {} }, { fulfillment: { CustomerFulfillmentPrefID: 3 } }],
  ['CompanySettings\\SaveResource', { resource: { ResourceIDLong: '' } }, { resource: { ResourceIDLong: 'three' } }],
  ['Communication\\AnnouncementSave', { announcement: {} }, { announcement: { AnnouncementIDLong: 'three' } }],
  ['CompanySettings\\SSO\\SaveAuthSource', { authSource: { AuthSourceID: 'new' } }, { authSource: { AuthSourceID: 3 } }],
  ['Workstation\\SaveAppQRCode', { record: {} }, { record: { AppQRCodeID: 3 } }],
])('%s refuses changed entries without an id, which may be the next record', async (svc, blank, named) => {
  const { payload } = await send('a', { svc, ...blank })
  // The first payload comes back only for an endpoint with a registered edit, so this also shows
  // that the areas have registered theirs.
  expect(await send('b', { svc, ...blank })).toMatchObject({ success: false, AlreadyDone: true, payload })
  await send('a', { svc, ...named, draftKey: 'two' })
  expect(await send('b', { svc, ...named, draftKey: 'two' })).toMatchObject({ success: true })
})
