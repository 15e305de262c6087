import type { Condition } from '#contract/Plan'
import { isCredit, type Reckoned } from './amounts'
import { daysAfter, holdsOn, periodAround } from './periods'
import { operators, rulesOf, type EntryRecord } from './rules'

/** What came too late, or fell on a day without rewards, counts toward nothing. */
export const countsToward = ({ GracePeriodNote, NoEarningsNote }: Reckoned) => !GracePeriodNote && !NoEarningsNote

/** The entry's rule with this operator that an activity breaks. */
export const brokenBy = (
  entry: EntryRecord,
  { ActivityDate }: Pick<Reckoned, 'ActivityDate'>,
  operatorID: number,
  isBroken: (rule: Condition, value: number) => boolean,
) => rulesOf(entry, operatorID).find((rule) => holdsOn(rule, ActivityDate) && isBroken(rule, Number(rule.Value)))

/** Whether an entry no longer pays for what was done on a day, since that is handed in only now. */
export const isTooLate = (entry: EntryRecord, record: Pick<Reckoned, 'ActivityDate' | 'HandedIn'>) =>
  !!brokenBy(
    entry,
    record,
    operators.GracePeriodDays,
    (rule, days) => days >= 0 && record.HandedIn >= daysAfter(periodAround(record.ActivityDate, rule).End, days),
  )

/** Why an activity counts toward nothing: it came too late, or fell on a day without rewards. */
export function untimely(entry: EntryRecord, record: Reckoned): Pick<Reckoned, 'GracePeriodNote' | 'NoEarningsNote'> | undefined {
  const day = record.ActivityDate.slice(0, 10)
  // What our staff credit by hand makes up for something earlier.
  if (!isCredit(record) && isTooLate(entry, record)) return { GracePeriodNote: 'This activity was reported too late to earn a reward.' }
  const isBarred = (rule: Condition, days: number) => (days < 0 ? day >= barOf(rule, day) : day < barOf(rule, day))
  if (brokenBy(entry, record, operators.NoEarningsDays, isBarred)) return { NoEarningsNote: 'Nothing is earned on this day.' }
}

/** The day on which a time without earnings ends, or, at the end of its period, begins. */
export function barOf(rule: Condition, day: string) {
  const { Start, End } = periodAround(day, rule)
  return daysAfter(Number(rule.Value) < 0 ? End : Start, Number(rule.Value))
}
