/*
 * Checks web addresses against one pattern, assembled below from text pieces, and routing numbers
 * by a weighted digit sum.
 */
import { stripNonNumeric } from './texts'

export { validateEmail, validateEmailsCSV } from '#contract/emails'

const foreign = '\\u00A0-\\uD7FF\\uF900-\\uFDCF\\uFDF0-\\uFFEF'
const alphanumeric = `[a-z\\d${foreign}]`
const letter = `[a-z${foreign}]`
const inLabel = `[a-z\\d${foreign}._~-]`
const escape = '%[\\da-f]{2}'
const userCharacter = `(?:[a-z\\d${foreign}._~!$&'()*+,;=:-]|${escape})`
const character = `(?:[a-z\\d${foreign}._~!$&'()*+,;=:@-]|${escape})`
/**
 * Longer alternatives cover 100 to 255, the last one 0 to 99 without leading zeros.
 */
const octet = '(?:25[0-5]|2[0-4]\\d|1\\d\\d|[1-9]?\\d)'
// Labels may hold dots, so two of them describe a name of any length.
const host = `(?:${octet}(?:\\.${octet}){3}|${alphanumeric}(?:${inLabel}*${alphanumeric})?\\.${letter}(?:${inLabel}*${letter})?\\.?)`
const path = `(?:/(?:${character}+(?:/${character}*)*)?)?`
const query = `(?:\\?(?:${character}|[\\uE000-\\uF8FF/?])*)?`
const fragment = `(?:#(?:${character}|[/?])*)?`
/**
 * Without the `g` flag `test` keeps no position between calls, so one shared pattern serves them
 * all.
 */
const url = new RegExp(`^(?:https?|s)://(?:${userCharacter}*@)?${host}(?::\\d*)?${path}${query}${fragment}$`, 'i')

export const validateURL = (text: string) => url.test(text)

/** The check sum of American bank routing numbers. */
export function validateRoutingNumber(text: string) {
  const digits = [...stripNonNumeric(text)].map(Number)
  // The weights 3, 7, 1 repeat: 123456780 gives 3+14+3+12+35+6+21+56+0 = 150, which passes. Nine
  // zeros fail on `sum > 0`.
  const sum = digits.reduce((sum, digit, index) => sum + digit * [3, 7, 1][index % 3]!, 0)
  return digits.length === 9 && sum > 0 && sum % 10 === 0
}
