/*
 * Checks the template filters, mostly as a table of inputs and results, and with them two
 * neighbours: the date utilities and the emit service. The functions are called directly, with no
 * module or template in between. Only the emit service needs a Vue scope, which plays the screen
 * that a subscription belongs to.
 */
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { dateUtilities } from '../DateUtilities/DateUtilities'
import { createEmitService } from '../MobileServices/EmitService'
import { bignumber, formatAmount, indefiniteArticle, ordinal, startFrom, toTrustedURL } from './filters'

// Some rows sit on an edge. 999.999 is rounded to two decimals first and so becomes "1,000".
// Exactly 1,000,000 is still written out, as millions begin above it, and negative numbers are
// never shortened. The line break inside "javascript:" matters because browsers drop it when they
// read an address.
test.each([
  [formatAmount, [1, '$%s', 'point'], '1 point'],
  [formatAmount, ['1.5', '$%s', 'point'], '1.50 points'],
  [formatAmount, [12, '$%s'], '$12'],
  [formatAmount, [0, '$%s'], '$0'],
  [formatAmount, [undefined, '$%s'], ''],
  [bignumber, [999.999], '1,000'],
  [bignumber, [1_000_000], '1,000,000'],
  [bignumber, [1_000_001], '1 million'],
  [bignumber, [12345.678], '12,345.68'],
  [bignumber, [-5_000_000], '-5,000,000'],
  [bignumber, ['many'], ''],
  [indefiniteArticle, ['invoice'], 'an invoice'],
  [indefiniteArticle, ['receipt'], 'a receipt'],
  [startFrom, [[1, 2, 3], 2], [3]],
  [startFrom, [undefined, 20], []],
  [toTrustedURL, ['//videos.example/1.mp4'], '//videos.example/1.mp4'],
  [toTrustedURL, ['java\nscript:alert(1)'], ''],
])('%o of %o is %o', (filter, values, result) => {
  expect((filter as (...values: unknown[]) => unknown)(...values)).toEqual(result)
})

test('ordinal suffixes', () => {
  // 11 to 13 and 111 take "th" by their last two digits. The final four, 0, `null`, a word and a
  // fraction, give an empty string, hence the trailing spaces in the expected text.
  const suffixes = [1, 2, 3, 4, 10, 11, 12, 13, 21, 22, 111, 0, null, 'first', 2.5].map(ordinal)
  expect(suffixes.join(' ')).toBe('st nd rd th th th th th st nd th    ')
})

test('a countdown names whole days, then the largest unit', () => {
  const { dateTo } = dateUtilities
  const start = '2026-05-01 12:00:00'
  const targets = [
    '2026-05-11 12:00:00',
    '2026-05-03 17:00:00',
    '2026-05-02 12:00:00',
    '2026-05-01 15:00:00',
    '2026-05-01 13:00:00',
    '2026-03-01 12:00:00',
  ]
  expect(targets.map((target) => dateTo(start, target))).toEqual(['11 days', '3 days', '1 day', '3 hours', '1 hour', '2 months'])
})

test('the earliest and the latest date come back as they were written', () => {
  // Both days appear with and without midnight. Of two that mean the same moment, the one that
  // stands first in the list is expected, in its own spelling, and "soon" is passed over.
  const dates = ['2026-05-02', '2026-05-01 00:00:00', '2026-05-01', 'soon', '2026-05-02 00:00:00']
  expect(dateUtilities.EarliestDateInArray(dates)).toBe('2026-05-01 00:00:00')
  expect(dateUtilities.LatestDateInArray(dates)).toBe('2026-05-02')
  expect(dateUtilities.EarliestDateInArray([])).toBeUndefined()
})

test('a subscriber hears its event until its screen ends', () => {
  const events = createEmitService()
  const screen = effectScope()
  const heard = vi.fn()
  events.subscribe(screen, 'pathChange', heard)
  events.notify('pathChange', '/one')
  screen.stop()
  events.notify('pathChange', '/two')
  expect(heard.mock.calls).toEqual([['/one']])
})
