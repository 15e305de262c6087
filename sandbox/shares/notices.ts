import { activityReported, withdrawable, type Task } from '#contract/Dashboard'
import type { Individual } from '#contract/Menu'
import { recordsOf, type ActivityRecord } from '../data/activityRecords'
import { deleteRecord } from '../plans/reckoning'
import { moment } from '../tools/dates'
import { asMarkup } from '../tools/escapeHtml'
import { remembered } from '../server/state'

const dismissed = remembered(() => new Set<number>())

/** A notice of a submission that waits; `withdraw` takes that back. */
export type Notice = Task & { withdraw?(): void }

type NoticesOf = (member: Individual) => Notice[]
const [ofAreas, personal] = [new Map<string, NoticesOf>(), new Map<string, NoticesOf>()]

/** What an area has to tell a member about its own records. */
export const addNotices = (area: string, notices: NoticesOf) => void ofAreas.set(area, notices)
/** The same about documents and health data, of which only the member and our staff hear. */
export const addPersonalNotices = (area: string, notices: NoticesOf) => void personal.set(area, notices)

/**
 * What happened lately to a member's activities and submissions, the latest first. What a device sends day by day is no news, and
 * a check-in that still runs isn't on record.
 */
export function noticesOf(member: Individual, onPhone: boolean, withPersonal = true): Notice[] {
  const recent = recordsOf(member).filter((each) => each.DateAdded >= moment(-2) || isInReview(each))
  return recent
    .filter((each) => isInReview(each) || (each.IsCompleted && !each.IsUncredited && !each.IsDeviceReported))
    .map((each) => (isInReview(each) ? { ...inReview(each), withdraw: () => deleteRecord(each) } : recorded(each, onPhone)))
    .concat([...ofAreas.values(), ...(withPersonal ? personal.values() : [])].flatMap((notices) => notices(member)))
    .filter(({ TaskID }) => !dismissed.current.has(TaskID))
    .sort((one, other) => other.DateAdded!.localeCompare(one.DateAdded!) || other.TaskID - one.TaskID)
}

/** Of a submission that can still be withdrawn. */
export const submitted = (Category: keyof typeof withdrawable) => ({ Category, Action: withdrawable[Category] })

/** What came of a submission; it stays until the member dismisses it. */
export const outcome = (TaskID: number, Title: string, Description: string, DateAdded: string, more?: Partial<Task>): Notice => ({
  ...{ TaskID, Title, Description, DateAdded, IsDismissed: false, UserDismissable: true },
  ...more,
})

export const dismiss = (TaskID: number) => void dismissed.current.add(TaskID)

/** Our staff have yet to look at the place that the member typed in. */
const isInReview = ({ ManualActivity }: ActivityRecord) => !!ManualActivity && !ManualActivity.WorkedByEmployeeID

const recorded = (
  { EmployeeActivityID, Title, DateAdded, FormattedBenefitAmount, BenefitAmount }: ActivityRecord,
  onPhone: boolean,
): Task => ({
  TaskID: 10_000 + EmployeeActivityID,
  Category: activityReported,
  Title: 'Activity recorded',
  Description: `<strong>${asMarkup(Title)}</strong> is on record${BenefitAmount ? ` and earned you ${FormattedBenefitAmount}` : ''}.`,
  LinkedURL: `/timeline/activities${onPhone ? '/' : '#'}${EmployeeActivityID}`,
  LinkedID: EmployeeActivityID,
  DateAdded,
  IsDismissed: false,
  UserDismissable: true,
})

const inReview = ({ EmployeeActivityID, ManualActivityID, Title, DateAdded }: ActivityRecord): Task => ({
  TaskID: 20_000 + EmployeeActivityID,
  ...submitted('ManualActivityReview'),
  Title: 'Your place is under review',
  Description: `We are looking up <strong>${asMarkup(Title)}</strong>. Your reward follows as soon as we have found it.`,
  LinkedID: ManualActivityID,
  DateAdded,
  IsDismissed: false,
  UserDismissable: false,
})
