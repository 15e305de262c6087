/*
 * Each of the four error functions here returns the message for the first rule a report breaks, or
 * undefined where it breaks none, so the order of the tests decides what the member reads.
 * `amountError` takes its limits from `limitOf`, which converts the maximum of an activity type
 * into the unit of the row.
 */
import type { ActivityType, AttestationQuestion, Signature } from '#contract/AddActivity'
import { convertUnits, maximumFor } from '#contract/units'
import { utility } from '#app/Utility'
import { dayjs, formatDate, readDate } from '#framework/dates'
import { root } from '#framework/root'
import type { ReportableBaseUnit } from './reportableBaseUnits'

/** The most that a row may hold, in whatever unit the member chose; nothing where there is no limit. */
export function limitOf({ ipat, BaseUnitID, BaseUnitIDChosen }: ReportableBaseUnit) {
  const units = root.RootData?.BaseUnits ?? {}
  const maximum = ipat.ActivityType && maximumFor(ipat.ActivityType, BaseUnitID)
  // The maximum may be counted in another unit than the row; if either unit is unknown there is no
  // limit.
  const counted = maximum && units[maximum.BaseUnitID]
  const unit = units[BaseUnitIDChosen ?? BaseUnitID]
  return counted && unit && { most: convertUnits(maximum.most, counted, unit), unit }
}

/** Says which row holds more than a report may. */
export function amountError(rows: ReportableBaseUnit[]) {
  for (const row of rows) {
    const limit = limitOf(row)
    // An amount equal to the limit passes, and so does text that is no number, since NaN compares
    // as false.
    if (limit && Number(row.Value) > limit.most) return `The amount of ${limit.unit.UnitPlural} you entered is too large`
  }
}

export function dateError(date: Date | null, type: ActivityType | undefined, eligibilityStart: string | undefined) {
  const when = dayjs(date)
  if (!date) return 'Please enter a date for this activity'
  if (!when.isValid()) return 'Please enter a valid date'
  if (when.isAfter(dayjs())) return 'You may not log activities in the future'
  const forced = type?.ForcedDuration
  // Twelve months to the moment is already too old: at noon on 10 May 2024, midnight of 10 May
  // 2023 is refused and midnight of 11 May passes.
  if (!forced && !when.add(12, 'month').isAfter(dayjs())) return 'You may only report activities within the last year'
  const start = readDate(eligibilityStart)
  // With a forced duration the end counts, not the beginning: 86,400 seconds begun exactly that
  // long before eligibility still pass.
  if (start && when.add(forced ?? 0, 'second').isBefore(start)) return 'You may only report activities when you were eligible'
}

/** Says that a former plan's entry no longer held on a day. */
export function endError(date: Date | string | null, lastDay: string | undefined) {
  // Compared by day, so the last day itself passes at any hour.
  if (lastDay && dayjs(date).isAfter(lastDay, 'day')) return `Your plan had this activity until ${formatDate(lastDay, 'MMM D, YYYY')}`
}

export function attestationError(questions: AttestationQuestion[], signature: Signature) {
  if (utility.IsEmpty(signature.data)) return 'Please sign the attestation'
  for (const { answered, answerCorrect } of questions) {
    if (!answered) return 'Please answer all attestation questions'
    // Only an explicit false is refused; an answer without a verdict passes.
    if (answerCorrect === false) return 'Please revise attestation question response(s)'
  }
}
