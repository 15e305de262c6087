import type { Challenge, ChallengePlan } from '#contract/Challenges'
import { dateOf, readDate, serverDate } from '#framework/dates'

type Schedule = Pick<Challenge, 'StartDateGeneral' | 'EndDateGeneral'> & { ChallengePlans: Pick<ChallengePlan, 'StartDate' | 'EndDate'>[] }

export const dayPattern = 'ddd MMM D, YYYY'

/** On the wall clock, which knows no change to summer time. */
export const secondsBetween = (from: string, to: string) => dateOf.utc(to).diff(dateOf.utc(from), 'second')

/** Moves all periods alike, so that the first one starts at the general start. */
export function StartDateGeneralChange({ StartDateGeneral, ChallengePlans }: Schedule) {
  const first = ChallengePlans[0]?.StartDate
  const seconds = StartDateGeneral && first && secondsBetween(first, StartDateGeneral)
  if (!seconds) return
  const moved = (date: string) => dateOf.utc(date).add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss')
  for (const plan of ChallengePlans) {
    plan.StartDate &&= moved(plan.StartDate)
    plan.EndDate &&= moved(plan.EndDate)
  }
}

export function EndDateGeneralChange({ EndDateGeneral, ChallengePlans }: Schedule) {
  const last = ChallengePlans.at(-1)
  if (last && EndDateGeneral) last.EndDate = EndDateGeneral
}

/** The earliest time that the pickers offer; once it has begun, staff have no limit. */
export function minDateOf(StartDate: string | undefined, forStaff: boolean) {
  if (!readDate(StartDate)?.isBefore(dateOf())) return serverDate()
  return forStaff ? undefined : StartDate
}

export const unlimited = -1

/** Minutes in the largest unit that holds them whole. */
export function inUnits(minutes: number, mayBeUnlimited: boolean) {
  if (mayBeUnlimited && minutes === unlimited) return { Choice: unlimited, Value: 1 }
  const Choice = [1440, 60].find((unit) => minutes % unit === 0) ?? 1
  return { Choice, Value: minutes / Choice }
}
