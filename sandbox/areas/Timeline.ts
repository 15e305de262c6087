/*
 * Shows a member's activity history, counts what is new in it for a badge, and deletes activities.
 * What a member has seen is remembered as one number, the highest activity ID, which the full list
 * updates and the badge compares against. The three ways to delete share remove and differ in who
 * may use them and whether the activity may be reported again.
 */
import type { HistoryActivity } from '#contract/Timeline'
import { deleteRecord } from '../plans/reckoning'
import { ok, refuse, type Answered, type Answers, type Call } from '../server/answers'
import { countBadge } from '../shares/badges'
import { allRecords, recordsOf, refuseFromNowOn, type ActivityRecord } from '../data/activityRecords'
import { takeBackCredit } from '../data/envelopes'
import { remembered } from '../server/state'
import { roundToCents } from '../plans/amounts'
import { individual, isStaff, seesPersonalData } from '../server/who'

/**
 * The leading 0 covers an empty list, for which Math.max would otherwise give minus infinity.
 */
const newest = (records: readonly { EmployeeActivityID: number }[]) => Math.max(0, ...records.map((each) => each.EmployeeActivityID))

/** The newest activity that each member has seen in the history, by EmployeeID; at first all there are. */
const seen = remembered(() => ({ atStart: newest(allRecords()), by: new Map<number, number>() }))

countBadge('app.timeline', (member) => {
  // Whoever hasn't opened the history yet is measured against the start. If the last one seen is
  // 40 and the records include 41 and 42, the badge shows 2.
  const last = seen.current.by.get(member.EmployeeID) ?? seen.current.atStart
  return recordsOf(member).filter((each) => each.EmployeeActivityID > last).length
})

export const answers: Answers = {
  'Timeline\\GetEmpActivityHistoryAll': ({ limitActivityList }, call) => {
    const member = individual(call)!
    const records = recordsOf(member)
    // A shortened list doesn't count as having seen the history, so the badge stays.
    if (!limitActivityList) seen.current.by.set(member.EmployeeID, newest(records))
    // A limit of 5 becomes slice(-5), the last five records. No limit, or 0, becomes slice(0), the
    // whole list.
    return ok(records.slice(limitActivityList ? -limitActivityList : 0).map(inHistory))
  },

  'Timeline\\GetEmpActivityHistoryDetails': ({ empActivityID }, call) => {
    const activity = recordsOf(individual(call)!).find((each) => each.EmployeeActivityID === empActivityID)
    if (!activity) return refuse(gone)
    // Deletable is replaced by the stricter answer of mayDelete, so that what the page offers
    // agrees with what the delete call accepts.
    const details = { ...activity, TotalMiles: roundToCents(activity.TotalMiles ?? 0), Deletable: mayDelete(activity) }
    // The two fields with personal answers are blanked for callers who may not see such data; the
    // rest of the record stays.
    return ok(seesPersonalData(call) ? details : { ...details, AttestationItemSubmissions: undefined, EmployeeDocAnswerGroup: undefined })
  },

  'Timeline\\DeleteEmpActivity': ({ empActivityID }, call) => remove(empActivityID, call, mayDelete),
  'Timeline\\DeleteEmpActivityAdmin': ({ empActivityID }, call) => remove(empActivityID, call, () => isStaff(call)),
  'Timeline\\PurgeEmpActivity': ({ empActivityID }, call) =>
    remove(empActivityID, call, ({ Unpaid, IsDeviceReported }) => isStaff(call) && !!Unpaid && !!IsDeviceReported, true),
}

/** What has been paid stays, until our staff delete the payment. */
const mayDelete = ({ Deletable, Unpaid }: ActivityRecord) => !!Deletable && !!Unpaid

const gone = 'This activity is no longer on record.'

/**
 * Looks the activity up among the member's own records first, so an ID of somebody else's is
 * reported as gone. The rule passed in as mayRemove then decides, and nothing changes before both
 * checks have passed.
 */
function remove(
  empActivityID: number,
  call: Call,
  mayRemove: (record: ActivityRecord) => boolean,
  mayComeBack = false,
): Answered<undefined> {
  const record = recordsOf(individual(call)!).find((each) => each.EmployeeActivityID === empActivityID)
  if (!record) return refuse(gone)
  if (!mayRemove(record)) return refuse('You may not delete this activity.')
  // Purging skips this step, so a device may report the same activity again; the other two
  // deletions bar it from coming back.
  if (!mayComeBack) refuseFromNowOn(record)
  deleteRecord(record)
  // Credit is taken back when staff delete. Members can't reach a paid activity in the first
  // place, because mayDelete demands that it is unpaid.
  if (isStaff(call)) takeBackCredit(record)
  return ok()
}

/** What the list shows of an activity. */
const listed = [
  'EmployeeActivityID',
  'ActivityDate',
  'ActivityTypeName',
  'ActivityTypeImageUrl',
  'Title',
  'ManualActivityID',
  'RecordingsNote',
  'RequirementNotInActivityNote',
  'RequirementsNote',
  'IsGeoLocated',
  'ActivityWhitelist',
  'EmployeeActivityLocations',
] as const
/**
 * Copies the listed fields and leaves the others out. The cast hides gaps from the type checker,
 * so a field added to HistoryActivity must be added to the list by hand.
 */
const inHistory = (record: ActivityRecord) => Object.fromEntries(listed.map((name) => [name, record[name]])) as unknown as HistoryActivity
