import { getShortFormattedAmount, groupThousands, inMillions, writeAmount } from '#app/Utility/numbers'
import { resourceAddress } from '#app/Utility/page'

/** 12.5 is "$12.50" in the pattern "$%s", and "12.50 points" with the unit word "point". */
export function formatAmount(amount: number | string | null | undefined, pattern = '%s', unit?: string | null) {
  const number = parseFloat(String(amount))
  if (Number.isNaN(number)) return ''
  if (!unit) return getShortFormattedAmount(number, pattern)
  const written = writeAmount(number)
  return `${written} ${unit}${Number(written) === 1 ? '' : 's'}`
}

/** The suffix alone: "st" for 1 and 21, "th" for 11. */
export function ordinal(value: unknown) {
  const number = Number(value ?? NaN)
  if (!(number >= 1)) return ''
  if ([11, 12, 13].includes(number % 100)) return 'th'
  const last = number % 10
  if (last === 0 || last > 3) return 'th'
  return ['st', 'nd', 'rd'][last - 1] ?? ''
}

/** "1,234.5", or "1.2346 million" */
export function bignumber(value: unknown) {
  const number = typeof value === 'string' ? parseFloat(value) : Number(value ?? NaN)
  if (Number.isNaN(number)) return ''
  return number > 1_000_000 ? inMillions(number) : groupThousands(String(Math.round(number * 100) / 100))
}

/** Markup from the server, for `server-html`, which cleans it and draws it. */
export const toTrusted = (text: string | null | undefined) => text ?? ''

/** The address of a video or a frame; none where it would run a script. */
export const toTrustedURL = resourceAddress

export const startFrom = <T>(list: T[] | null | undefined, start: number | string) => (list ?? []).slice(Number(start) || 0)

export const indefiniteArticle = (word: string) => `${/^[aeiou]/.test(word) ? 'an' : 'a'} ${word}`
