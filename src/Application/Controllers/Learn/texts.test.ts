/*
 * Checks both texts at their edges. At 600 words a minute, 899 words make 1.498 and round to 1,
 * while 1500 make 2.5 and round to 3.
 */
import { expect, test } from 'vitest'
import { byline, readTime } from './texts'

test.each([
  [null, ''],
  [0, ''],
  [20, 'Read time about 1 minute'],
  [899, 'Read time about 1 minute'],
  [1500, 'Read time about 3 minutes'],
])('the read time of %s words', (words, text) => expect(readTime(words, 600)).toBe(text))

test('an author gets "by" unless the text has it', () => {
  expect(['Ana Ruiz', 'Written By Ana', 'Abby Stone', ''].map(byline)).toEqual(['by Ana Ruiz', 'Written By Ana', 'Abby Stone', ''])
})
