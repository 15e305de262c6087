import type { ActivityType, AttestationQuestion, Signature } from '#contract/AddActivity'
import { convertUnits, maximumFor } from '#contract/units'
import { utility } from '#app/Utility'
import { dayjs, readDate } from '#framework/dates'
import { root } from '#framework/root'
import type { ReportableBaseUnit } from './reportableBaseUnits'

/** Says which row holds more than a report may; a maximum holds in whatever unit the member chose. */
export function amountError(rows: ReportableBaseUnit[]) {
  const units = root.RootData?.BaseUnits ?? {}
  for (const { ipat, BaseUnitID, BaseUnitIDChosen, Value } of rows) {
    const maximum = ipat.ActivityType && maximumFor(ipat.ActivityType, BaseUnitID)
    const counted = maximum && units[maximum.BaseUnitID]
    const chosen = units[BaseUnitIDChosen ?? BaseUnitID]
    if (counted && chosen && Number(Value) > convertUnits(maximum.most, counted, chosen)) {
      return `The amount of ${chosen.UnitPlural} you entered is too large`
    }
  }
}

export function dateError(date: Date | null, type: ActivityType | undefined, eligibilityStart: string | undefined) {
  const when = dayjs(date)
  if (!date) return 'Please enter a date for this activity'
  if (!when.isValid()) return 'Please enter a valid date'
  if (when.isAfter(dayjs())) return 'You may not log activities in the future'
  const forced = type?.ForcedDuration
  if (!forced && !when.add(12, 'month').isAfter(dayjs())) return 'You may only report activities within the last year'
  const start = readDate(eligibilityStart)
  if (start && when.add(forced ?? 0, 'second').isBefore(start)) return 'You may only report activities when you were eligible'
}

export function attestationError(questions: AttestationQuestion[], signature: Signature) {
  if (utility.IsEmpty(signature.data)) return 'Please sign the attestation'
  for (const { answered, answerCorrect } of questions) {
    if (!answered) return 'Please answer all attestation questions'
    if (answerCorrect === false) return 'Please revise attestation question response(s)'
  }
}
