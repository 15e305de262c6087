import type { EmpActivity } from '#contract/AddActivity'

const longestInDial = 8

/** "12.50", but "5" and "123": cents only where they count. */
function inDollars(amount: number) {
  const text = amount.toFixed(2)
  return text.endsWith('.00') || amount >= 100 ? String(Math.round(amount)) : text
}

/** What an activity earns: `amt` has room for eight characters, `amtLong` stands in a sentence. */
export function earned({ BenefitAmount, FormattedCurrentAmountWithUnits: withUnits }: EmpActivity) {
  const number = inDollars(BenefitAmount)
  const amt = !withUnits ? `$${number}` : withUnits.length > longestInDial ? number : withUnits
  return { amt, amtLong: withUnits || `$${number}` }
}

/** Long titles are set smaller. */
export const titleSize = ({ length }: string) => (length > 20 ? `${Math.ceil(Math.max(14, 23 - (length - 21) / 3))}px` : undefined)
