/** What these routines read of a unit. */
export interface UnitFormat {
  /** The amount stands for "%s" or "%1$d", the unit's name for "%2$s". */
  Format: string
  Dimension?: string | null
  UnitSingular?: string
  UnitPlural?: string
}

/** Also true of what is no number. */
export const hasDecimal = (number: unknown) => Number(number) % 1 !== 0

/** Two decimals for a fraction, none for a whole number. */
export function writeAmount(amount: number | string) {
  const number = parseFloat(String(amount))
  return number.toFixed(hasDecimal(number) ? 2 : 0)
}

/** "12345.5" becomes "12,345.5". */
export function groupThousands(text: string) {
  const [whole = '', ...fraction] = text.split('.')
  return [whole.replace(/\B(?=(\d{3})+$)/g, ','), ...fraction].join('.')
}

/** "1.2346 million" */
export const inMillions = (number: number) => `${Math.round(number / 100) / 10_000} million`

export function getShortFormattedAmount(amt: number | string, shortFormat: string) {
  return shortFormat.replace('%s', () => writeAmount(amt))
}

/** "12 points" with a unit, else the amount in its pattern. */
export function getFormattedAmount(amt: number | string, shortFormat: string, unit?: string | null) {
  return unit ? `${amt} ${unit}${Number(amt) === 1 ? '' : 's'}` : getShortFormattedAmount(amt, shortFormat)
}

export function formatFromBaseUnit(amt: number | string, BaseUnit: UnitFormat, scale?: number | null) {
  const number = Number(amt)
  const decimals = scale ?? (hasDecimal(number) || BaseUnit.Dimension === 'Currency' ? 2 : 0)
  const amount = number.toFixed(decimals)
  const unit = (Number(amount) === 1 ? BaseUnit.UnitSingular : BaseUnit.UnitPlural) ?? ''
  return BaseUnit.Format.replace('%s', () => amount)
    .replace('%1$d', () => amount)
    .replace('%2$s', () => unit)
}

/** A large count as people read it; with `resize` as a heading whose size suits its length. */
export function cleanLongNumber(num: number | string, resize?: boolean) {
  const given = typeof num === 'string' ? num.replaceAll(',', '') : num
  const value = hasDecimal(given) && Number(given) < 100 ? Number(given) : Math.trunc(parseFloat(String(given)))
  if (Number.isNaN(value)) return 'NaN'
  const text = value > 1_000_000 ? inMillions(value) : groupThousands(writeAmount(value))
  if (!resize) return text
  return value < 10_000 ? `<h1 class="count2">${text}</h1>` : `<h3 style="margin-top: 0; color: black">${text}</h3>`
}
