/*
 * Pins down which typed texts name a moment and which give null. Results are compared as formatted
 * local time, through `read` where the hour matters. Cases about two-digit years are built from
 * today's date, since the rule depends on the current year.
 */
import { expect, test } from 'vitest'
import { dayjs } from '#framework/dates'
import { mayGoOn, typedDate, typedYearFirst } from './typedDate'

const read = (text: string, defaultTime?: string) => typedDate(text, defaultTime)?.format('YYYY-MM-DD HH:mm')

test.each(['1/5/27', '01/05/2027', '1-5-2027', '01052027', ' Jan 5  2027', 'january 5th, 2027', '5 Jan 2027', '2027-01-05'])(
  '"%s" is the fifth of January',
  (text) => expect(read(text, '23:59')).toBe('2027-01-05 23:59'),
)

test.each([
  ['Jan 5, 2027 1:30 pm', '13:30'],
  ['1/5/27 12am', '00:00'],
  ['1/5/2027 12:05 PM', '12:05'],
  ['2027-01-05 18:45:00', '18:45'],
])('"%s" is at %s', (text, time) => expect(read(text)).toBe(`2027-01-05 ${time}`))

// A bare "9" fails because an hour needs minutes or am/pm, and "13pm" because that half stops at
// 12.
test.each([
  '',
  'soon',
  '1/5',
  '2/30/2027',
  '13/1/2027',
  '1/5/202',
  '1/5/20277',
  '0002-03-01',
  '0202-03-01',
  'Janx 5 2027',
  '1/5/27 9',
  '1/5/27 13pm',
])('"%s" names no moment', (text) => expect(typedDate(text)).toBeNull())

// 88 can't be a day, so it's a year; 13 could be one, and with this year last the text is
// ambiguous.
test.each([
  ['27-01-05', '2027-01-05'],
  ['88-05-27', '1988-05-27'],
  [dayjs().format('YY-12-31'), dayjs().format('YYYY-12-31')],
  ['1-5-27', '2027-01-05'],
  [`13-05-${dayjs().format('YY')}`, undefined],
])('in a field that writes the year first, "%s" is %s', (text, day) => expect(typedYearFirst(text)?.format('YYYY-MM-DD')).toBe(day))

test('a text may go on only where more digits would name another day', () => {
  expect(['1/5/20', 'Jan 5, 19', '2027-01-1'].filter(mayGoOn)).toHaveLength(3)
  expect(['1/5/27', '1/5/2020', '2027-01-20', '2027-01-5'].filter(mayGoOn)).toEqual([])
})
