/*
 * Pins down the shared helpers by examples: versions, emptiness, reports, wording, numbers, dates,
 * cookies, checks of input and uploads. Most tests are tables of input and expected result, so a
 * new edge case is one more entry. The test of reports also replaces the console, the monitoring
 * agent and the purpose of the environment.
 */
import { expect, test, vi } from 'vitest'
import { utility } from './Utility'

// Parts count as numbers, so 13 is above 2 and `07` equals `7`; compared as text, `13` comes
// before `2`. With equal parts the longer version is higher, unless `zeroExtend` fills up the
// shorter. What can't be read gives NaN, which `toBe` does match with NaN.
test.each([
  ['7.6.13', '7.6.2', {}, 1],
  ['7.6.13', '7.6.2', { lexicographical: true }, -1],
  ['1.0', '1', {}, 1],
  ['1.0', '1', { zeroExtend: true }, 0],
  ['1', '1.0', {}, -1],
  ['07', '7', {}, 0],
  ['7.6-beta', '7', {}, NaN],
  ['7', undefined, {}, NaN],
])('version %s against %s with %o gives %d', (first, second, options, result) => {
  expect(utility.VersionCompare(first, second, options)).toBe(result)
})

test('empty is what holds nothing, not what counts as false', () => {
  const empty = [null, undefined, '', [], [null, undefined], {}, { open() {}, name: undefined }]
  // Null as a property fills an object, though null in a list doesn't. Dates and files have no
  // enumerable properties of their own, yet they count as filled.
  const filled = [0, false, ' ', [0], [''], { name: null }, new Date(NaN), new File([], 'empty.txt')]
  // Passed on bare, the method has no `this` and also gets the index and the list; it must work
  // all the same.
  expect(empty.map(utility.IsEmpty)).not.toContain(false)
  expect(filled.map(utility.IsEmpty)).not.toContain(true)
})

test('reports reach the monitoring agent, and never fail toward their caller', () => {
  const console = vi.spyOn(globalThis.console, 'error').mockImplementation(() => {})
  const agent = { addPageAction: vi.fn(), noticeError: vi.fn() }
  window.MonitoringAgent = agent
  Environment.purpose = 'mobile'
  utility.Log('signin', 'done')
  expect(agent.addPageAction).toHaveBeenCalledWith(
    'signin',
    expect.objectContaining({ message: 'done', appVersion: '7.6.13', extra: null }),
  )

  // The agent's own failure is caught and goes to `noticeError`, not to the caller.
  agent.addPageAction.mockImplementation(() => {
    throw new Error('agent down')
  })
  utility.Log('signin', 'done')
  expect(agent.noticeError).toHaveBeenCalledWith(new Error('agent down'), undefined)

  Environment.purpose = 'test'
  delete window.MonitoringAgent
  utility.Error('lost', { id: 7 })
  expect(console).toHaveBeenLastCalledWith('lost', { id: 7 })
})

test.each([
  ['an', 'hour, honest, honour, apple, FBI, MRI, USB, NASA, X, yttrium, onerous, unimportant, ?!'],
  ['a', 'European, ewe, one, once, university, unimodal, usual, UNESCO, U, banana, heir, 8 hours'],
])('the article %s stands before %s', (article, phrases) => {
  // Keeps the phrases that get the other article, so a failure names just those.
  expect(phrases.split(', ').filter((phrase) => utility.IndefiniteArticle(phrase) !== article)).toEqual([])
})

// Above a million the number is shortened to at most four decimals: 1.234567 becomes 1.2346.
// Exactly a million is still written out. 99.456 is rounded to two decimals, while 150.75 loses
// its fraction without rounding.
test.each([
  ['1,234', '1,234'],
  [1234567, '1.2346 million'],
  [2500000, '2.5 million'],
  [1000000, '1,000,000'],
  [99.456, '99.46'],
  [150.75, '150'],
  ['many', 'NaN'],
])('the long number %s reads %s', (number, text) => {
  expect(utility.CleanLongNumber(number)).toBe(text)
})

test('amounts stand in their pattern, with the unit in the right number', () => {
  const steps = { Format: '%1$d %2$s', UnitSingular: 'step', UnitPlural: 'steps' }
  // Whole amounts have no decimals and others two, even where the pattern says `%1$d`.
  expect([1, 2, 2.5].map((amount) => utility.FormatFromBaseUnit(amount, steps))).toEqual(['1 step', '2 steps', '2.50 steps'])
  expect(utility.FormatFromBaseUnit(3, { Format: '$%s', Dimension: 'Currency' })).toBe('$3.00')
  // The third argument sets the decimals; the singular still follows the amount, not its text.
  expect(utility.FormatFromBaseUnit(1, steps, 2)).toBe('1.00 step')
  // With a unit given, the pattern isn't used.
  expect([1, 12.5].map((amount) => utility.GetFormattedAmount(amount, '$%s', 'point'))).toEqual(['1 point', '12.5 points'])
  expect(['12', 12.5].map((amount) => utility.GetFormattedAmount(amount, '$%s'))).toEqual(['$12', '$12.50'])
})

test('distances follow the globe', () => {
  expect(utility.GetDistance(40, -74, 40, -74)).toBe(0)
  // One degree along a meridian is about 60 nautical miles; without a unit the answer is in miles.
  expect(utility.GetDistance(40, -74, 41, -74)).toBeCloseTo(69.09)
  expect(utility.GetDistance(40, -74, 41, -74, 'K')).toBeCloseTo(111.19)
  expect(utility.GetDistance(40, -74, 41, -74, 'N')).toBeCloseTo(60, 1)
  // Neighbouring points whose cosine rounds to more than 1.
  expect(utility.GetDistance(40.000000001, -74, 40, -74.000000001)).toBeLessThan(0.01)
})

test('lists are counted, grouped, joined and sorted', () => {
  const record = { kind: 'run' }
  // Number and text stay apart, NaN equals itself, and records are compared by identity, so the
  // copy remains.
  expect(utility.UniqueArray([1, '1', 1, NaN, NaN, record, { ...record }])).toEqual([1, '1', NaN, record, record])
  expect(utility.ArrayCountValues(['b', 'a', 'b'])).toEqual({ a: 1, b: 2 })
  // The sorting must be numeric: as text, 10 would come before 9 and be the median of the third
  // list. The fourth, 1, 2, 9, 10, gives (2 + 9) / 2 = 5.5.
  expect([[], [3], [10, 9, 1], [10, 9, 1, 2]].map(utility.ArrayMedian)).toEqual([0, 3, 9, 5.5])
  expect([[], ['a'], ['a', 'b'], ['a', 'b', 'c', 'd']].map(utility.NiceList)).toEqual(['', 'a', 'a or b', 'a, b, c or d'])
  expect(utility.GroupBy([record, { kind: 'walk' }, record], 'kind')).toEqual({ run: [record, record], walk: [{ kind: 'walk' }] })
  expect(utility.DoesPropertyValueExistInArrayOfObjects({ first: { id: 7 } }, 'id', '7')).toBe(true)
})

test('dates keep their calendar day', () => {
  expect(utility.GetShortDate('2026-03-01 00:00:00')).toBe('3/1/2026')
  // A day past the end of the month runs on: January 32 is February 1, month 1 for `Date`.
  expect(utility.GetDate('2026-01-32 10:20:30')).toEqual(new Date(2026, 1, 1, 10, 20, 30))
  expect(['2026-12-05', '2026-01-31', ''].map(utility.GetDateStringFromInput)).toEqual(['12/05/2026', '01/31/2026', ''])
  // A detour through UTC would give the next day here, wherever the clock is behind UTC.
  expect(utility.GetDateStringForInput(new Date(2026, 0, 31, 23, 59))).toBe('2026-01-31')
})

test('query parameters are decoded, and cookies written and removed', () => {
  const url = 'https://app.test/?next=a+b%26c&id=7#x'
  // `d` must not match the end of `id`; a missing parameter gives an empty text.
  expect(['next', 'id', 'd'].map((name) => utility.GetParameterByName(name, url))).toEqual(['a b&c', '7', ''])
  utility.SetCookie('place', 'a b', 1)
  // The value comes back as it is stored, still encoded.
  expect(utility.GetCookie('place')).toBe('a%20b')
  utility.DeleteCookie('place')
  expect(utility.GetCookie('place')).toBeUndefined()
})

// A routing number weighs its digits by 3, 7, 1 in turn, and the sum must be a multiple of 10:
// 111000025 gives 3 + 7 + 1 + 14 + 5 = 30, and a last digit of 6 gives 31. Nine zeros would pass
// that sum but are refused.
test.each([
  ['ValidateEmail', 'a.b+c@mail.example.com, d@example.co.uk', 'a b@example.com, a@example, a@example.c, a@example.c0m, @example.com'],
  [
    'ValidateURL',
    'http://example.com, https://me:x@a-b.example.com:8080/a//b?c=%20/?#d/e, http://10.0.0.255/, https://bücher.example',
    'http://intranet, example.com, ftp://example.com, http://example.1, http://10.0.0.256, http://example.com//, http://example.com/%2',
  ],
  ['ValidateRoutingNumber', '111000025, 1110-0002-5', '111000026, 000000000, 11100002, 1110000250'],
] as const)('%s passes %s, and not %s', (check, right, wrong) => {
  expect(right.split(', ').filter((text) => !utility[check](text))).toEqual([])
  expect(wrong.split(', ').filter((text) => utility[check](text))).toEqual([])
})

test('a long text that is no address is refused at once', () => {
  // Repeated `a.` makes a pattern that backtracks try very many divisions. Processor time, in
  // microseconds, depends less on a busy machine than the clock does; the limit is half a second.
  const started = process.cpuUsage()
  expect(utility.ValidateURL(`http://${'a.'.repeat(2000)}!`)).toBe(false)
  expect(utility.ValidateEmail(`${'a'.repeat(2000)}@${'a.'.repeat(2000)}`)).toBe(false)
  expect(process.cpuUsage(started).user).toBeLessThan(500_000)
})

test('addresses between commas are checked each', () => {
  // No address at all is fine, but a comma at the end leaves an empty one, which isn't.
  expect(['', 'a@example.com; b@example.com', 'a@example.com,'].map(utility.ValidateEmailsCSV)).toEqual([true, true, false])
})

test("screens' bookkeeping leaves a record at every depth", () => {
  const record = { $$hashKey: 1, list: [{ $$hashKey: 2, id: 7, open() {} }], none: null }
  // Changes the record itself; null must be passed over, not entered.
  utility.deleteObjectMethods(record)
  expect(record).toEqual({ list: [{ id: 7 }], none: null })
})

test('a file chosen for upload travels beside the parameters', () => {
  const params = { id: 7, name: 'plan' }
  expect(utility.SetS3UploaderParams(params, {})).toBe(params)
  const newFile = new File(['x'], 'plan.pdf')
  // With a file, each parameter is turned into JSON, hence the quotes around `plan`. A file has no
  // content in JSON, so it travels as itself under the name in the fourth argument.
  expect(Object.entries(utility.SetS3UploaderParams(params, { newFile, customFileName: 'plans' }, '', 'document'))).toEqual([
    ['id', '7'],
    ['name', '"plan"'],
    ['fileManager', '{"newFile":{},"customFileName":"plans"}'],
    ['document', newFile],
    ['unifyapifileupload', true],
  ])
})
