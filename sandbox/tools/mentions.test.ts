/*
 * Checks that a search goes by the text people read, not by its markup.
 */
import { expect, test } from 'vitest'
import { mentions } from './mentions'

// The code 99999999 is longer than the six digits that are decoded, so it stays as text;
// String.fromCodePoint would throw on it.
test.each([
  ["don't skip", '<p>Don’t <b>skip</b> breakfast</p>'],
  ['Joe’s', "Joe's Gym"],
  ['bread & butter', '<p>Bread &amp; butter, &lt;3</p>'],
  ['10 grams', '<i>10&nbsp;grams</i> of salt'],
  ['a sign that there is not', 'A sign that there is not: &#99999999;'],
  ['blurb', 'Weight < 200, with a blurb'],
])('%s is found in %s', (search, text) => expect(mentions(search, null, text)).toBe(true))

test('markup and other texts are no part of a text', () => {
  expect([mentions('b', '<b>Salt</b>'), mentions('salt pepper', 'Salt', 'Pepper')]).toEqual([false, false])
})
