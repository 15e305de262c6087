/*
 * Checks which wanted paths survive as the target of a sign-in, and where the first-time mark goes
 * in the address.
 */
import { expect, test } from 'vitest'
import { pathAfterSignIn } from './pathAfterSignIn'

// The URL parser reads "\" as "/", drops tabs and takes "%2e%2e" for "..", so
// "/help/%2e%2e/\elsewhere.test" ends up as the path "//elsewhere.test".
test.each([
  [undefined, '/route'],
  ['/my-challenges?tab=2', '/my-challenges?tab=2'],
  ['https://elsewhere.test/', '/route'],
  ['//elsewhere.test/', '/route'],
  ['/\\elsewhere.test/', '/route'],
  ['/\t/elsewhere.test/', '/route'],
  ['/.//elsewhere.test/x', '/route'],
  ['/help/%2e%2e/\\elsewhere.test', '/route'],
  ['//', '/route'],
  ['javascript:alert(1)', '/route'],
])('a sign-in that wants %j leads to %s', (wanted, path) => {
  expect(pathAfterSignIn(wanted, false)).toBe(path)
})

test('a first sign-in says so', () => {
  expect(pathAfterSignIn('/help', true)).toBe('/help?firsttime=1')
  expect(pathAfterSignIn('/help?tab=2#faq', true)).toBe('/help?tab=2&firsttime=1#faq')
})
