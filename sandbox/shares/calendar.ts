/*
 * Gathers a member's dated items into the lists a calendar shows. Each list is built anew per call
 * from the records of another area: small helpers give an entry its title and link, and `datesOf`
 * adds the days. Payments and deadlines depend on the member's features, and come back empty, not
 * missing, when these are off.
 */
import type { Challenge } from '#contract/Challenges'
import type { CalendarDates, CalendarEvent } from '#contract/Dashboard'
import type { Individual } from '#contract/Menu'
import { listOf } from '../challenges/view'
import { seriesFor } from '../events/view'
import { accountOf, balancesOf } from '../payouts/accounts'
import { lastDayOf } from '../tools/dates'

/**
 * Cuts a moment to its day: '2026-01-10 09:30:00' becomes '2026-01-10'.
 */
const dayOf = (moment: string) => moment.slice(0, 10)
const payment = (title: string, start: string): CalendarEvent => ({ title, start, link: 'app.rewards', linkParams: { tab: 'rewards' } })
const opening = (link: string, { Name, ChallengeIDLong }: Challenge) => ({
  title: Name,
  link,
  linkParams: { challengeIDLong: ChallengeIDLong },
})

/** What a member has joined or booked, is paid, and has to meet. */
export function datesOf(member: Individual): CalendarDates {
  // Dropping records without an end date here is what makes `EndDate!` sound in both uses below.
  const joined = (type: Challenge['Type']) => listOf(type, member).filter((each) => each.Joined && each.EndDate)
  const periods = (type: Challenge['Type']) =>
    joined(type).map((each) => ({ ...opening(`app.${type}`, each), start: dayOf(each.StartDate), end: lastDayOf(each.EndDate!) }))
  // A balance adds an expected payment only if it is above zero and has a next date.
  return {
    Payments: member.AllowBenefit
      ? [
          ...accountOf(member).payments.map((each) => payment(each.DisplayName, each.PaymentDate)),
          ...balancesOf(member).flatMap(({ Balance, Type, NextDisbursementDate }) =>
            Balance > 0 && NextDisbursementDate ? [payment(Type, NextDisbursementDate)] : [],
          ),
        ]
      : [],
    Deadlines: member.FeatureSet?.AllowRequirements
      ? joined('requirement').map((each) => ({ ...opening('app.requirement', each), start: lastDayOf(each.EndDate!) }))
      : [],
    Challenges: periods('challenge'),
    Goals: periods('goal'),
    Events: seriesFor(member).flatMap(({ Name, EventSeriesIDLong, EventOccurrences }) =>
      EventOccurrences.filter(({ answers, IsDeleted }) => answers.get(member.EmployeeID) && !IsDeleted).map(({ StartDate }) => ({
        title: Name,
        start: StartDate,
        link: 'app.event',
        linkParams: { eventSeriesIDLong: EventSeriesIDLong },
      })),
    ),
  }
}
