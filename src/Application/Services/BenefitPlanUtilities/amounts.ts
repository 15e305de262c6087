import type { Amount, BenefitDetails, EarningFigures, ExplainedIPAT } from '#contract/Plan'
import { getShortFormattedAmount } from '#app/Utility/numbers'

export const GetShortFormattedAmount = getShortFormattedAmount

/** What an entry earns. Screens show `amt`, and behind it the four other texts as one: `ipatInfoText`. */
export interface IPATInfo {
  amt: string
  unit: string
  conjunct: string
  /** "1000 " where a very small amount is shown for that many units. */
  multiplier: string
  descr: string
  /** The entry earns nothing itself. */
  requirement: boolean
}

export const ipatInfoText = ({ unit, conjunct, multiplier, descr }: IPATInfo) => unit + conjunct + multiplier + descr

type Entry = EarningFigures & Pick<ExplainedIPAT, 'UnitSingular' | 'UnitPlural'>

const nothing: IPATInfo = { amt: '', unit: '', conjunct: '', multiplier: '', descr: '', requirement: false }
const numberOf = (amount?: Amount | null) => parseFloat(String(amount))
/** Without the tail of digits that binary fractions leave in a product. */
const tidy = (number: number) => Number(number.toPrecision(12))

export function getIPATInfo(entry: Entry, plan: Partial<Pick<BenefitDetails, 'Unit' | 'ShortFormat'>>): IPATInfo {
  if (entry.BenefitPercentageEarning)
    return { ...nothing, amt: `${tidy(numberOf(entry.BenefitPercentageEarning) * 100)}%`, descr: 'of purchase value' }

  const perUnit = numberOf(entry.BenefitPerActivity)
  const amount = perUnit || numberOf(entry.BenefitFixedEarning || entry.BenefitStepEarning || perUnit)
  if (!amount && entry.RequirementValue) return { ...nothing, requirement: true }
  if (Number.isNaN(amount)) return { ...nothing }

  const { conjunct, descr } = perUnit ? { conjunct: ' / ', descr: entry.UnitSingular || 'visit' } : occasion(entry)
  // Only what is paid by the unit can be told for a thousand of them.
  const units = perUnit > 0 && perUnit < 0.01 ? 10 ** -Math.floor(Math.log10(perUnit)) : 1
  const shown = tidy(amount * units)
  const written = inFull(shown)
  return {
    amt: !plan.Unit && plan.ShortFormat ? plan.ShortFormat.replace('%s', () => written) : written,
    unit: plan.Unit ? plan.Unit + (shown > 1 ? 's' : '') : '',
    conjunct,
    multiplier: units > 1 ? `${units} ` : '',
    descr: units > 1 ? entry.UnitPlural || `${descr}s` : descr,
    requirement: false,
  }
}

/** No decimals or two, and more only where two would name another amount. */
const inFull = (amount: number) =>
  amount.toLocaleString('en-US', { useGrouping: false, minimumFractionDigits: Number.isInteger(amount) ? 0 : 2, maximumFractionDigits: 10 })

/** What a fixed amount or a step is paid for. */
function occasion(entry: Entry) {
  const conjunct = entry.BenefitThreshold ? '' : ' '
  if (entry.SecondaryValue) {
    const count = numberOf(entry.SecondaryValue)
    return { conjunct, descr: ` for every ${count === 1 ? '' : count} ${(count === 1 ? entry.UnitSingular : entry.UnitPlural) ?? ''}` }
  }
  if (entry.BenefitThreshold) return { conjunct, descr: '' }
  return { conjunct, descr: howOften(entry) + (entry.EarningTimespan ? ` in a ${entry.EarningTimespan}` : '') }
}

function howOften({ MaxBenefitRecordings, MaxBenefitRecordingsTimespan, MinBenefitRecordings, MinBenefitRecordingsTimespan }: Entry) {
  if (MaxBenefitRecordingsTimespan && Number(MaxBenefitRecordings) === 1) return `once per ${MaxBenefitRecordingsTimespan}`
  if (MinBenefitRecordings && MinBenefitRecordingsTimespan)
    return `each time after the first ${MinBenefitRecordings} every ${MinBenefitRecordingsTimespan}`
  return 'each time'
}
