/*
 * Checks which addresses the guards let through, by running one list past both `safeAddress` and
 * `webAddress`. A refused address comes back as undefined, an accepted one as its trimmed text.
 */
import { expect, test } from 'vitest'
import { isAppScheme, safeAddress, webAddress } from './addresses'

test.each([
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'java\tscript:alert(1)',
  '\u0001javascript:alert(1)',
  'data:text/html,x',
  'file:///etc',
  'http://',
  '',
  null,
])('%j opens nowhere', (address) =>
  expect([safeAddress(address), safeAddress(address, ['market:']), webAddress(address)]).toEqual([undefined, undefined, undefined]),
)

test('the web and own paths open everywhere, mail and phone as links, a store only where it is asked for', () => {
  // Ordered from most to least widely allowed, since the expectations below cut this list by
  // position: two for `webAddress`, four for `safeAddress`.
  const all = ['https://example.com/a?b', '/devices', 'mailto:a@example.com', 'tel:+15035550100', 'market://details?id=a']
  expect(all.filter((address) => webAddress(address))).toEqual(all.slice(0, 2))
  expect(all.filter((address) => safeAddress(address))).toEqual(all.slice(0, 4))
  expect(all.map((address) => safeAddress(address, ['market:']))).toEqual(all)
})

test("a brand's app has a scheme that runs nothing", () => {
  expect(['harbor-life', 'JavaScript', 'javascript:run()//', ''].filter(isAppScheme)).toEqual(['harbor-life'])
})
