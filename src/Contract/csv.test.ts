/*
 * Holds csvOf to one exact string, including the leading mark and line ends.
 */
import { expect, test } from 'vitest'
import { csvOf } from './csv'

test('a CSV holds texts as texts, whatever they begin with, and numbers as numbers', () => {
  // The number -5 stays bare, while the text "-" gets an apostrophe.
  const rows = [
    ['=1+1', -5, '+49 30'],
    ['@home', '-', 'met "Ben",\nbriefly'],
    [null, true, 'plain;=1+1'],
    ['a\t=1+1', '', ''],
  ]
  const csv = csvOf({ headers: ['A', 'B', 'C'], rows })
  expect(csv).toBe(`\uFEFFA,B,C\r\n'=1+1,-5,'+49 30\r\n'@home,'-,"met ""Ben"",\nbriefly"\r\n,true,"plain;=1+1"\r\n"a\t=1+1",,\r\n`)
})
