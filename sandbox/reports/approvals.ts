/*
 * Reports on approvals from one shared list: as rows, an organisation's envelopes that still wait
 * for a decision, and as a chart, how many were approved in each period. The chart relies on the
 * caller to pass the members whom the filter selects, and checks only activity type and date
 * itself.
 */
import type { ApprovalsData, PendingApprovalRow } from '#contract/DetailReports'
import type { ReportFilter } from '#contract/Reports'
import { activityTypeByID } from '../data/activities'
import { approvals, approverOf } from '../data/approvals'
import { daysOf, isWaiting } from '../data/envelopes'
import { personByID } from '../data/people'
import type { Person } from '../data/person'
import { inZone } from '../tools/dates'
import { isChosen, isInRange } from './filter'
import { named } from './members'
import { periodsIn, seriesOf } from './periods'

/** A chart of more days than these counts by month. */
const mostDays = 62

export const pendingApprovals = (EmployerID: number) =>
  approvals.current.flatMap((approval): PendingApprovalRow[] => {
    const { envelope } = approval
    const member = personByID(envelope.EmployeeID)!
    if (member.EmployerID !== EmployerID || !isWaiting(envelope)) return []
    return [
      {
        ...named(member),
        ActivityType: activityTypeByID(envelope.ActivityTypeID)!.Type,
        ActivityCount: daysOf(envelope).length,
        DateSubmitted: envelope.DateSubmitted!,
        Approver: personByID(approverOf(approval))?.FullName ?? 'Kestrova staff',
      },
    ]
  })

/** On the caller's calendar: it may still be yesterday there. */
export function pastApprovals(filter: ReportFilter, members: Person[], timeZone?: string): ApprovalsData {
  // A set, since every approval of every organisation is looked up in it.
  const ids = new Set(members.map((each) => each.EmployeeID))
  const entries = approvals.current.flatMap(({ envelope: { EmployeeID, ActivityTypeID }, decision }) => {
    if (!decision?.IsApproved || !ids.has(EmployeeID) || !isChosen(filter.selectedActivityTypeIDs, ActivityTypeID)) return []
    // The date is converted before the range is checked, so that the check and the chart go by the
    // same calendar.
    const date = inZone(decision.DateReviewed, timeZone)
    return isInRange(date, filter) ? { date, name: activityTypeByID(ActivityTypeID)!.Type, amount: 1 } : []
  })
  if (!entries.length) return {}
  // A range of 62 days is charted by day, one of 63 by month. Categories and series must get the
  // same pattern, or the entries would not match the categories.
  const pattern = periodsIn(filter, '%Y-%m-%d').length > mostDays ? '%Y-%m' : '%Y-%m-%d'
  const Categories = periodsIn(filter, pattern)
  return { ApprovalCount: { Categories, Series: seriesOf(entries, Categories, pattern) } }
}
