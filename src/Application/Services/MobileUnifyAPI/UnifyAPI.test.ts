/*
 * Drives calls from `Request` down to a stubbed `fetch`: a test queues `answers`, makes its calls,
 * then checks the bodies in `sent`, the results and the spies put in place of the consequences.
 * Time is faked, so pauses, cache seconds and time limits pass only when a test moves the clock.
 * The hooks renew services, cookie and queue around each test, but the call context is a variable
 * of its module and carries over from one test to the next.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { browserCookies } from '#app/Services/KvCookies/KvCookies'
import { createMiniCache } from '#app/Services/MiniCache/MiniCache'
import { provideService, service } from '#framework/modules'
import { root } from '#framework/root'
import { files } from '#platform/files'
import { RequestFailure } from '#platform/http'
import { beginContext } from './context'
import { consequences, type ApiErrorParams } from './failures'
import { createUnifyAPI, type UnifyAPI } from './UnifyAPI'

type Sent = Record<string, unknown> & { cookies?: { s?: string } }
/**
 * A function runs anew for each request, so it can reject or wait. A string goes out as the raw
 * body, null as an empty one, and any other object as JSON.
 */
type Answer = object | string | null | (() => Response | Promise<Response>)

let api: UnifyAPI
let sent: Sent[]
/** What the server answers, one after the other; the last one stays. */
let answers: Answer[]
const ui = { HideMask: vi.fn(), ShowAlert: vi.fn() }
const failed = vi.fn<(error: ApiErrorParams) => void>()
const lostSession = vi.fn()
const upgrade = vi.fn()

const signedIn = { success: true, IsAuthenticated: true }
const noAnswer = () => Promise.reject(new TypeError('Failed to fetch'))
/**
 * The wait runs on the fake clock, so the reply arrives only once the test has advanced that far.
 */
const late = (milliseconds: number, reply: object) => () =>
  new Promise<Response>((resolve) => setTimeout(resolve, milliseconds, Response.json(reply)))
const status = (code: number) => () => new Response('', { status: code })

beforeEach(() => {
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Kestrova.KeyManager = { sign: async () => 'device signature' } as unknown as typeof Kestrova.KeyManager
  sent = []
  // `IsAuthenticated: true` matters here: without it `screen` takes the reply of an endpoint
  // outside `Auth\` for a lost session.
  answers = [signedIn]
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    sent.push(JSON.parse(body) as Sent)
    const answer = answers.length > 1 ? answers.shift()! : answers[0]!
    // `answer &&` lets null through as an empty body; stringified, it would arrive as the text
    // "null".
    return typeof answer === 'function' ? answer() : new Response(answer && (typeof answer === 'string' ? answer : JSON.stringify(answer)))
  })
  provideService('MiniCache', createMiniCache())
  provideService('KvCookies', browserCookies())
  provideService('UI', ui as never)
  // With a handle in place a call goes straight out. Without it, a handle request would come first
  // and use up the first answer.
  document.cookie = 's=handle'
  api = createUnifyAPI()
  provideService('UnifyAPI', api)
  // `call.ts` looks these members up on the shared object at the moment of use, so replacing them
  // here is enough and no module has to be mocked.
  Object.assign(consequences, { failure: failed, lostSession, upgrade })
  // The reset also removes return values, such as the refusal one test gives `lostSession`, which
  // would otherwise reach the tests after it.
  for (const spy of [failed, lostSession, upgrade, ui.HideMask, ui.ShowAlert]) spy.mockReset()
})
afterEach(() => {
  document.cookie = 's=; max-age=0'
  vi.useRealTimers()
})

describe('the session handle', () => {
  const handleless = () => void (document.cookie = 's=; max-age=0')

  test('calls that start together fetch one and carry it; a reply may replace it', async () => {
    handleless()
    // Answers are used in the order of sending: the handle for the one shared fetch, `second` for
    // Menu, the plain reply for both MenuBadges calls. Menu was sent with `first`, so `screen`
    // keeps the differing `second`, and the call begun afterwards carries it.
    answers = [{ success: true, payload: { handle: 'first' } }, { ...signedIn, S: 'second' }, signedIn]
    await Promise.all([api.Request('Menu', { key: 'kestrova' }), api.Request('MenuBadges')])
    await api.Request('MenuBadges')
    expect(sent.map(({ svc, cookies }) => [svc, cookies?.s])).toEqual([
      ['Auth\\AuthMobileSession', undefined],
      ['Menu', 'first'],
      ['MenuBadges', 'first'],
      ['MenuBadges', 'second'],
    ])
  })

  test('a late reply that repeats the handle of its call leaves the newer one', async () => {
    // `put` changes this one object in place. If the request merely pointed to it, its sent handle
    // would read `new` by the time the late reply came, and `old` would pass for a replacement.
    const bundle = { s: 'old' }
    provideService('KvCookies', {
      mobileLoadAndGetAll: async () => bundle,
      put: (_: string, handle: string) => (bundle.s = handle),
    } as never)
    answers = [late(500, { ...signedIn, S: 'old' }), { ...signedIn, S: 'new' }]
    const calls = Promise.all([api.Request('MenuBadges'), api.Request('MenuBadges')])
    await vi.advanceTimersByTimeAsync(500)
    await calls
    expect(bundle.s).toBe('new')
  })

  test('without one every waiting call ends, and the next one asks again', async () => {
    handleless()
    // The first two entries answer handle requests: both waiting calls share the first and end
    // with null after a single report, and the second fails the next call. A failed fetch isn't
    // remembered, so the last call fetches `late` and then gets its reply.
    answers = [noAnswer, { success: false }, { success: true, payload: { handle: 'late' } }, signedIn]
    expect(await Promise.all([api.Request('MenuBadges'), api.Request('MenuBadges')])).toEqual([null, null])
    expect(failed).toHaveBeenCalledOnce()
    expect(await api.Request('MenuBadges')).toBeNull()
    expect(failed).toHaveBeenCalledTimes(2)
    expect(await api.Request('MenuBadges')).toEqual(signedIn)
  })
})

describe('the reply cache', () => {
  test('serves a reply for its seconds, whatever it says, and acts on it no more', async () => {
    // A kept reply leaves `attempt` before `screen` runs, hence one badge refresh for two results.
    // The entry still serves at 59 seconds and is gone at 60.
    const reply = { success: false, IsAuthenticated: true, UpdateBadgeCount: true }
    root.RefreshBadgeCounts = vi.fn()
    answers = [reply]
    expect(await api.Request('Menu', { key: 'kestrova' }, 60)).toEqual(reply)
    vi.advanceTimersByTime(59_000)
    expect(await api.Request('Menu', { key: 'kestrova' }, 60)).toEqual({ ...reply, fromMiniCache: true })
    expect(root.RefreshBadgeCounts).toHaveBeenCalledOnce()
    vi.advanceTimersByTime(1000)
    await api.Request('Menu', { key: 'kestrova' }, 60)
    expect(sent).toHaveLength(2)
  })

  test.each([
    ['its entry', () => api.ClearCachedData('MenuBadges', {})],
    ['its endpoint', () => api.ClearCachedData('MenuBadges', '*')],
    ['everything', () => service('MiniCache').Flush()],
  ])('keeps no reply that was under way when %s was cleared', async (_, clear) => {
    // The request leaves at 0 ms, the clearing comes at 100 and the reply at 500. Had that reply
    // been kept, the second call would return it marked `fromMiniCache`, and the comparison with
    // plain `signedIn` would fail.
    answers = [late(500, signedIn), signedIn]
    const call = api.Request('MenuBadges', {}, 60)
    await vi.advanceTimersByTimeAsync(100)
    clear()
    await vi.advanceTimersByTimeAsync(400)
    expect([await call, await api.Request('MenuBadges', {}, 60)]).toEqual([signedIn, signedIn])
  })

  test('keeps replies by the text of their parameters, and drops one or all', async () => {
    const ask = async (...all: object[]) => {
      sent = []
      for (const params of all) await api.Request('Menu', params as never, Infinity)
      return sent.length
    }
    const [one, other] = [
      { key: 'kestrova', more: 1 },
      { more: 1, key: 'kestrova' },
    ]
    // The same members in another order make another key, so four calls send two requests.
    // Dropping `one` then leaves `other` in place, and only one of the next two is sent.
    expect(await ask(one, other, one, other)).toBe(2)
    api.ClearCachedData('Menu', one as never)
    expect(await ask(one, other)).toBe(1)
    await api.Request('MenuBadges', {}, 60)
    api.ClearCachedData('Menu', '*')
    expect(await ask(one, other)).toBe(2)
    await api.Request('MenuBadges', {}, 60)
    // MenuBadges goes out again although its 60 seconds haven't passed: clearing `Menu` with "*"
    // took the reply of this endpoint too, whose name begins the same way.
    expect(sent.at(-1)).toHaveProperty('svc', 'MenuBadges')
  })
})

test('the call carries its own members over the standard ones, without what screens noted on them', async () => {
  const params = { tz: 'Asia/Tokyo', key: 'kestrova', rows: [{ $$hashKey: 'x', id: 1, open() {} }] }
  // `ts` counts whole seconds, and the half is rounded up: 1_700_000_000.5 is sent as
  // 1_700_000_001.
  vi.setSystemTime(1_700_000_000_500)
  const call = api.Request('Menu', params as never)
  // `attempt` takes its snapshot before it first waits, so a change made right after the call no
  // longer reaches the request.
  params.key = 'changed since'
  await call
  // `tz` keeps its standard place though the caller's value wins, the caller's other members
  // follow, and `sign` comes last because signing needs the composed request.
  expect(Object.keys(sent[0]!)).toEqual(['ts', 'svc', 'tz', 'signature', 'cv', 'cos', 'cacheoffset', 'cookies', 'key', 'rows', 'sign'])
  expect(sent[0]).toMatchObject({ ts: 1_700_000_001, key: 'kestrova', tz: 'Asia/Tokyo', rows: [{ id: 1 }], cos: 'iOS' })
  expect(params.rows[0]).toHaveProperty('open')
})

test('an upload travels as a form with its files, a GET in the query without the handle', async () => {
  const fetch = vi.fn<(url: string, options: { body?: FormData; headers: object }) => Promise<Response>>(async () => new Response('text'))
  vi.stubGlobal('fetch', fetch)
  const form = { unifyapifileupload: true, activityFile: new File(['a,b'], 'steps.csv'), activityTypeID: 7, org: { name: 'x' } }
  await api.Request('Menu', form as never)
  const [address, { body, headers }] = fetch.mock.calls[0]!
  expect(address).toMatch(/\/ajax\/drovane\/Menu$/)
  // `fetch` has to set this header itself for a form, since it must name the boundary between the
  // parts.
  expect(headers).not.toHaveProperty('Content-Type')
  expect(Object.fromEntries(body!)).toMatchObject({
    activityTypeID: '7',
    org: '{"name":"x"}',
    sign: 'device signature',
    cookies: '{"s":"handle"}',
  })
  expect(body!.get('activityFile')).toMatchObject({ name: 'steps.csv' })

  // A text reply has no `IsAuthenticated`; the `Auth\` prefix is what keeps it from counting as a
  // lost session, which would also drop it from the cache.
  const ask = () => api.Request('Auth\\AuthGetText', { filename: 'TOS', outputformat: 'text' } as never, 60, 'GET')
  expect([await ask(), await ask()]).toEqual(['text', 'text'])
  // One request was the upload and one the first GET; the second GET was served from the cache.
  expect(fetch).toHaveBeenCalledTimes(2)
  const { pathname, searchParams } = new URL(fetch.mock.calls[1]![0])
  expect([pathname, searchParams.get('filename')]).toEqual(['/ajax/drovane/Auth/AuthGetText', 'TOS'])
  expect(searchParams.get('cookies')).toBe('{}')
})

// A failure ends with null, while a lost session or an upgrade gives whatever its consequence
// returns, which is undefined for a bare spy. Counts that a row leaves out must be zero.
test.each<[string, Answer, unknown, Partial<Record<'failed' | 'lostSession' | 'upgrade', number>>]>([
  ['no answer', noAnswer, null, { failed: 1 }],
  ['an error status', status(500), null, { failed: 1 }],
  ['a page in place of a reply', '<html>', null, { failed: 1 }],
  ['a reply without a body', null, null, { failed: 1 }],
  ['a reply of a session that has ended', { success: true }, undefined, { lostSession: 1 }],
  ['a demand for a newer app', { success: false, message: 'MobileVersionUpgradeRequired' }, undefined, { upgrade: 1 }],
])('%s', async (_, answer, result, calls) => {
  answers = [answer]
  expect(await api.Request('MenuBadges')).toBe(result)
  const counted = { failed: failed.mock.calls.length, lostSession: lostSession.mock.calls.length, upgrade: upgrade.mock.calls.length }
  expect(counted).toEqual({ failed: 0, lostSession: 0, upgrade: 0, ...calls })
  expect(ui.HideMask).toHaveBeenCalledTimes(calls.failed ?? 0)
})

test('where a lost session refuses calls, downloads tell it, and nobody finds the refusal later', async () => {
  lostSession.mockReturnValue({ success: false, message: 'You are out.' })
  answers = [() => Response.json({ success: false })]
  expect(await api.Request('MenuBadges', {}, 60)).toMatchObject({ message: 'You are out.' })
  await api.RequestDownload('CompanySettings\\ExportResources')
  expect(ui.ShowAlert.mock.calls).toEqual([['You are out.']])
  answers = [signedIn]
  // `attempt` keeps a reply before `screen` judges it, so the refused one was stored for 60
  // seconds as well. `screen` drops it on finding the session lost, and this same call reaches the
  // server.
  expect(await api.Request('MenuBadges', {}, 60)).toEqual(signedIn)
})

test.each([
  [2, 'a call', {}],
  [10, 'a download', { isDownload: true }],
  [10, 'a photo', { uploaddoc: `data:image/jpeg;base64,${'A'.repeat(400_000)}` }],
])('after %i minutes %s without an answer ends', async (minutes, _, params) => {
  answers = [() => new Promise(() => {})]
  const call = api.Request('MenuBadges', params as never)
  await vi.advanceTimersByTimeAsync(minutes * 60_000 - 1)
  expect(failed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect([await call, failed.mock.calls[0]![0].opt]).toEqual([null, 'timeout'])
})

test('a failure report names the members, and gives values of ids, known flags and the envelope alone', async () => {
  answers = [noAnswer]
  // Look-alikes are treated differently: the number under `EmployeeID` shows, but the one under
  // `AnswerID` and the text under `TaxID` don't; `realInd` shows, `smokes` doesn't. The password
  // is missing altogether, even by name.
  const params = {
    key: 'typed',
    password: 'secret',
    EmployeeID: 812,
    TaxID: '123',
    realInd: true,
    smokes: true,
    AnswerID: 3,
    rows: [{ ActivityTypeIDs: [1, 2], steps: 9000 }],
  }
  await api.Request('Menu', params as never)
  const { opt, service, xhr, allParams } = failed.mock.calls[0]![0]
  expect([opt, service, JSON.parse(xhr)]).toEqual(['timeout', 'Menu', { status: -1, statusText: 'connection', message: 'Failed to fetch' }])
  const members = JSON.parse(allParams) as object
  expect(members).toMatchObject({
    key: '(hidden)',
    EmployeeID: 812,
    TaxID: '(hidden)',
    realInd: true,
    smokes: '(hidden)',
    AnswerID: '(hidden)',
    svc: 'Menu',
    ts: 1_700_000_000,
    rows: [{ ActivityTypeIDs: [1, 2], steps: '(hidden)' }],
  })
  for (const secret of ['password', 'cookies', 'signature', 'sign']) expect(members).not.toHaveProperty(secret)
})

describe('repeating', () => {
  test('until an answer comes, with growing pauses, telling how late it is', async () => {
    answers = [noAnswer, status(503), signedIn]
    const call = api.Request('MenuBadges', {}, 0, 'POST', true)
    // The first pause is 1000 ms and each further one doubles, so attempts start at 0, 1000 and
    // 3000. `cacheoffset` is the distance from the first start.
    await vi.advanceTimersByTimeAsync(3000)
    expect(await call).toEqual(signedIn)
    expect(sent.map(({ cacheoffset }) => cacheoffset)).toEqual([0, 1000, 3000])
    expect(failed).not.toHaveBeenCalled()
  })

  test("once after a given pause; then the failure is the standard's, not the caller's", async () => {
    answers = [status(504)]
    const handler = vi.fn(() => 'handled')
    expect(await api.Request('MenuBadges', {}, 0, 'POST', false, 0, handler)).toBe('handled')
    expect(handler).toHaveBeenCalledWith(expect.any(RequestFailure), 'MenuBadges', expect.objectContaining({ svc: 'MenuBadges' }))

    const call = api.Request('MenuBadges', {}, 0, 'POST', false, 0, handler, 500)
    await vi.advanceTimersByTimeAsync(500)
    expect(await call).toBeNull()
    // The first call sent one request and went to its handler. The second sent two, and `repeat`
    // had removed the handler before the last, so that failure took the standard way.
    expect([sent.length, handler.mock.calls.length, failed.mock.calls.length]).toEqual([3, 1, 1])
  })

  test('a newer call of the endpoint takes the place of a pending repetition, which ends with null', async () => {
    answers = [noAnswer, signedIn]
    const first = api.Request('MenuBadges', {}, 0, 'POST', true)
    // Ten milliseconds let the first attempt fail and its 1000 ms pause begin; the newer call ends
    // that pause through `endPendingRetry` just before it is sent.
    await vi.advanceTimersByTimeAsync(10)
    expect(await api.Request('MenuBadges')).toEqual(signedIn)
    expect(await first).toBeNull()
  })
})

test('calls of an earlier context end with nothing, at once and without consequences', async () => {
  let answer: (response: Response) => void = () => {}
  answers = [() => new Promise((resolve) => (answer = resolve)), noAnswer, signedIn]
  const pending = api.Request('Menu', { key: 'kestrova' }, 60)
  // Gives Menu time to reach `fetch` first, so that it takes the answer held open and MenuBadges
  // the failure.
  await vi.advanceTimersByTimeAsync(10)
  const repeated = api.Request('MenuBadges', {}, 0, 'POST', true)
  await vi.advanceTimersByTimeAsync(10)

  beginContext()
  expect(await Promise.all([pending, repeated])).toEqual([undefined, undefined])
  // In a context still running, this reply would replace the handle and, without
  // `IsAuthenticated`, count as a lost session.
  answer(new Response(JSON.stringify({ success: true, S: 'stale' })))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sent).toHaveLength(2)
  expect(lostSession).not.toHaveBeenCalled()
  expect(await api.Request('Menu', { key: 'kestrova' }, 60)).toEqual(signedIn)
  expect(sent.at(-1)!.cookies!.s).toBe('handle')
})

describe('a download', () => {
  const file = (headers: Record<string, string>) => () => new Response('a,b', { headers: { 'Content-Type': 'text/csv', ...headers } })
  /** The names of the files that were saved. */
  const download = async (answer: Answer, params = {}) => {
    // One test downloads several times; the reset makes each result list only the names of its own
    // download.
    const save = vi.spyOn(files, 'saveAndOpen').mockReset().mockResolvedValue()
    answers = [answer]
    expect(await api.RequestDownload('MenuBadges', params)).toBeOneOf([undefined, null])
    await vi.advanceTimersByTimeAsync(0)
    return save.mock.calls.map(([name]) => name)
  }

  test("is saved under the caller's name, else the server's", async () => {
    expect(await download(file({}), { filename: 'mine.csv' })).toEqual(['mine.csv'])
    // A quoted name may contain a semicolon, and its slash becomes an underscore. A bare name, as
    // in the next case, ends at the semicolon.
    expect(await download(file({ 'Content-Disposition': 'attachment; filename="its own; 1/2.csv"' }))).toEqual(['its own; 1_2.csv'])
    expect(await download(file({ 'Content-Disposition': 'attachment; filename=bare.csv; size=3' }))).toEqual(['bare.csv'])
    expect(sent[0]).toMatchObject({ outputformat: 'csv', isDownload: true })
  })

  test('without a name fails; a refusal is told instead of saved', async () => {
    // The failure goes to the download's own error handler, which shows the alert, so the standard
    // `failure` consequence stays out of it.
    expect(await download(file({}))).toEqual([])
    expect(ui.ShowAlert).toHaveBeenLastCalledWith(expect.stringContaining('could not be downloaded'))
    expect(failed).not.toHaveBeenCalled()
    // `IsAuthenticated` stays true, so this is no lost session: `hand` shows the message and gives
    // the caller no reply.
    const refusal = () =>
      new Response(JSON.stringify({ ...signedIn, success: false, message: 'Not yours.' }), {
        headers: { 'Content-Type': 'application/json' },
      })
    expect(await download(refusal, { filename: 'mine.csv' })).toEqual([])
    expect(ui.ShowAlert).toHaveBeenCalledWith('Not yours.')
  })
})
