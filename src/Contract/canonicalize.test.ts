/*
 * Compares whole output strings, since a signature depends on each character. The first test
 * parses JSON texts before canonicalizing them; the table passes JavaScript values directly,
 * including some that JSON cannot hold.
 */
import { expect, test } from 'vitest'
import { canonicalize } from './canonicalize'

const sample = String.raw`{
  "numbers": [333333333.33333329, 1E30, 4.50, 2e-3, 0.000000000000000000000000001],
  "string": "\u20ac$\u000F\u000aA'\u0042\u0022\u005c\\\"\/",
  "literals": [null, true, false]
}`

const names = String.raw`{
  "\u20ac": "Euro Sign",
  "\r": "Carriage Return",
  "\ufb33": "Hebrew Letter Dalet With Dagesh",
  "1": "One",
  "\ud83d\ude00": "Emoji: Grinning Face",
  "\u0080": "Control",
  "\u00f6": "Latin Small Letter O With Diaeresis"
}`

test('the samples of RFC 8785 come out as it prints them', () => {
  expect(canonicalize(JSON.parse(sample))).toBe(
    String.raw`{"literals":[null,true,false],"numbers":[333333333.3333333,1e+30,4.5,0.002,1e-27],"string":"€$\u000f\nA'B\"\\\\\"/"}`,
  )
  expect(canonicalize(JSON.parse(names))).toBe(
    '{"\\r":"Carriage Return","1":"One","\u0080":"Control","ö":"Latin Small Letter O With Diaeresis",' +
      '"€":"Euro Sign","😀":"Emoji: Grinning Face","\ufb33":"Hebrew Letter Dalet With Dagesh"}',
  )
})

// In the mixed case a plain sort puts "10" before "9"; comparing the two by value swaps them.
test.each([
  ['lists keep their order', { b: 1, a: [3, 1, 2], c: null }, '{"a":[3,1,2],"b":1,"c":null}'],
  ['names that are numbers go by value', { 10: 'x', 9: 'y' }, '{"9":"y","10":"x"}'],
  ['among others they stay together', { x: 3, 10: 1, 9: 2, '1.5': 0, '-2': 0, B: 0 }, '{"-2":0,"1.5":0,"9":2,"10":1,"B":0,"x":3}'],
  ['at any depth', [{ a: { 100: 1, 20: 2 } }], '[{"a":{"20":2,"100":1}}]'],
  ['what JSON would not write is missing', { a: undefined, b: () => {}, c: [undefined] }, '{"c":[null]}'],
  [
    'a date reads as it is sent, a file as an empty record',
    { d: new Date(0), f: new File([], 'x') },
    '{"d":"1970-01-01T00:00:00.000Z","f":{}}',
  ],
])('%s', (_, input, text) => expect(canonicalize(input)).toBe(text))
