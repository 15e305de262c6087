import type { Individual } from '#contract/Menu'
import { personByID, serviceStartOf } from '../data/people'
import { dayOf } from '../data/person'
import { openedOn } from '../data/statuses'
import { isAway } from '../plans/terms'
import { inZone } from '../tools/dates'

/**
 * The first day of the program for somebody. Until it opens by their clock, they try it out from their first sign-in on: their phone
 * would bring months otherwise, and what was recorded on trial stays, unless the go-live clears it.
 */
function firstDayFor({ EmployeeID, EmployerID }: Individual) {
  const person = personByID(EmployeeID)!
  const { FirstSignIn, TimeZone } = person
  return openedOn(EmployerID!, dayOf(person)) ?? (FirstSignIn && inZone(FirstSignIn, TimeZone).slice(0, 10))
}

/** Whether somebody was in service then, and the program open to them. */
export const isEligible = (member: Individual, when: string, end = when) =>
  end >= serviceStartOf(member) &&
  end >= firstDayFor(member) &&
  (!member.EligibilityEnd || when.slice(0, 10) <= member.EligibilityEnd) &&
  !isAway(member, when, end)
