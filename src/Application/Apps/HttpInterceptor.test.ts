/*
 * Tests how the interceptor retries files and rewrites the addresses of templates. A fake `fetch`
 * takes its answers from a queue and the clock is faked too, so that seconds of waiting pass at
 * once and can be measured exactly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { get, interceptors } from '#framework/http'
import { HttpInterceptor } from './HttpInterceptor'

const report = vi.fn()
let answers: (number | undefined)[]

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('MonitoringAgent', { noticeError: report })
  report.mockClear()
  // The list is shared by all calls of `get`, so it is emptied in place and holds just this one
  // interceptor.
  interceptors.splice(0, Infinity, new HttpInterceptor().httpInterceptor)
  vi.stubGlobal('fetch', async () => {
    const status = answers.shift()
    // A real `fetch` also rejects with a TypeError when no answer arrives. An exhausted queue
    // counts as that too.
    if (!status) throw new TypeError('offline')
    return new Response('', { status })
  })
})
afterEach(() => vi.useRealTimers())

/** Gets a file that is answered so (nothing: no answer arrives); the outcome, and how long it took. */
async function outcome(...planned: (number | undefined)[]) {
  answers = planned
  const start = Date.now()
  // A failure gives its status negated: 404 becomes -404, and -1, no answer, becomes 1. The
  // promise is awaited only after the timers have run, or the wait would never end.
  const getting = get({ url: '/dist/file.js' }).then(
    ({ status }) => status,
    ({ status }) => -status,
  )
  await vi.runAllTimersAsync()
  return [await getting, Date.now() - start, answers.length]
}

test('a file without an answer is asked for three more times, from one count for all files', async () => {
  // Two retries of a second each succeed, but leave the count at two. So the next file has one
  // retry left and gives up with its 200 unused. Giving up clears the count, and the last file
  // gets three retries again.
  expect(await outcome(undefined, undefined, 200)).toEqual([200, 2000, 0])
  expect(await outcome(undefined, undefined, 200)).toEqual([1, 1000, 1])
  expect(report).toHaveBeenCalledOnce()
  expect(await outcome(undefined, undefined, undefined, undefined)).toEqual([1, 3000, 0])
  expect(report.mock.lastCall?.[0]).toBe('Request timed out after 3 attempts. Routing to error screen...')
})

test('an answer with an error status fails at once, and the count begins anew', async () => {
  await outcome(undefined, 404)
  expect(await outcome(undefined, undefined, undefined, 200)).toEqual([200, 3000, 0])
})

// The last row shows that "Partials" in a file's name doesn't suffice, and the third that a full
// path isn't prefixed twice.
test.each([
  ['Partials/chat_post.vue', 'jsapp/src/Partials/chat_post.vue'],
  ['/js/apps/kestrova/templates/support.vue', 'jsapp/src/Templates/support.vue'],
  ['jsapp/src/Partials/chat_post.vue', 'jsapp/src/Partials/chat_post.vue'],
  ['/dist/Partials.js', '/dist/Partials.js'],
])('%s is found at %s', (url, place) => {
  expect(new HttpInterceptor().httpInterceptor.request({ url })).toEqual({ url: place })
})
