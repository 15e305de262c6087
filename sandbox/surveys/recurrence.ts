import dayjs from 'dayjs'
import type { Recurrence } from '#contract/SurveyEditing'
import type { StoredSurvey } from '../data/surveys'

export const periods: Record<Recurrence, [length: number, unit: 'day' | 'month']> = {
  daily: [1, 'day'],
  weekly: [7, 'day'],
  biweekly: [14, 'day'],
  monthly: [1, 'month'],
  quarterly: [3, 'month'],
  semiannually: [6, 'month'],
  yearly: [12, 'month'],
}

type Schedule = Pick<StoredSurvey, 'RecurrenceFrequency' | 'RecurrenceReferenceDate' | 'StartDate'>

/** When the period began that holds a moment; nothing without a recurrence. The reference date may lie ahead. */
export function periodStart({ RecurrenceFrequency, RecurrenceReferenceDate, StartDate }: Schedule, now: string) {
  const reference = dayjs(RecurrenceReferenceDate || StartDate)
  if (!RecurrenceFrequency || !reference.isValid()) return undefined
  const [length, unit] = periods[RecurrenceFrequency]
  const startOf = (period: number) => reference.add(period * length, unit).format('YYYY-MM-DD HH:mm:ss')
  // Months differ in length, so the quotient is only near.
  let period = Math.floor(dayjs(now).diff(reference, unit) / length) + 1
  while (startOf(period) > now) period--
  return startOf(period)
}
