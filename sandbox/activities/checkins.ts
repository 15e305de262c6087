import type { EmpActivity } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import type { AppQRCode } from '#contract/Whitelist'
import { addRecord, judge, rewardGrowth, rewardOf, settle } from '../plans/reckoning'
import { ok, refuse, type Answers } from '../server/answers'
import { editsOnRepeat } from '../server/drafts'
import { remembered } from '../server/state'
import { activityTypeByID, entriesOf } from '../data/activities'
import { recordsOf, type ActivityRecord } from '../data/activityRecords'
import { atPlace, places } from '../data/places'
import { units } from '../data/units'
import { inUnit } from '../plans/amounts'
import { isKept, valueOf } from '../plans/rewards'
import { day, inZone, moment } from '../tools/dates'
import { pointIn } from '../tools/ground'
import { scanned } from './liveCodes'
import { leftAfter, secondsSeen, seenInArea } from './stays'
import { individual } from '../server/who'

const longest = 3 * 3600
/** The phone ends a check-in after three hours; the server ends those that no phone has ended. */
const patience = 4 * 3600
/** So long a phone keeps the end of a check-in by code that it couldn't tell. */
const longestSilence = 24 * 3600

const expired = 'This code has expired. Please scan the one that the screen shows now.'

export const minimumOf = (typeID: number, entries: ReturnType<typeof entriesOf>) =>
  Math.max(0, ...entries.filter((each) => each.ActivityTypeID === typeID).map((each) => each.MinimumSeconds ?? 0))

const secondsSince = (text: string) => (Date.parse(moment(0)) - Date.parse(text)) / 1000

/** While it runs, a check-in says what it will earn. */
export const told = (record: ActivityRecord): EmpActivity =>
  record.IsCompleted ? record : { ...record, ...rewardOf(record, record.ActivityValue ?? 0) }

const tooShort = (minimum: number) =>
  minimum ? `A visit counts from ${inUnit(minimum / 60, units.minute)} on.` : 'This visit was too short to count.'

/** Ends a check-in once. Only a stay that was long enough earns, and what was recorded since its start comes after it. */
function complete(record: ActivityRecord, minimum: number, seconds: number) {
  if (record.IsCompleted) return
  const TotalDuration = Math.min(seconds, longest, Math.ceil(secondsSince(record.DateAdded)) + 5)
  const MinimumSecondsNote = TotalDuration > 0 && TotalDuration >= minimum ? undefined : tooShort(minimum)
  const earns = !MinimumSecondsNote && !record.IsUncredited
  const asItWas = { ...record, IsCompleted: true }
  Object.assign(record, { IsCompleted: true, TotalDuration, MinimumSecondsNote, DateModified: moment(0) })
  // What it earned before its plan was edited stays.
  if (isKept(record) && valueOf(record)) {
    if (earns) rewardGrowth(record, asItWas)
    return settle(record)
  }
  judge(record, earns)
}

/** Ends the check-in of somebody whom the background service has seen stay away. */
export function endIfLeft(member: Individual, record: ActivityRecord, now = Date.parse(moment(0))) {
  const seconds = leftAfter(record.EmployeeActivityID, now)
  if (seconds === undefined) return
  prolong(member, record, seconds)
  unheard.current.delete(record)
  complete(record, minimumOf(record.ActivityTypeID, entriesOf(member)), seconds)
}

/** Those by place that ended in silence. */
const unheard = remembered(() => new Set<ActivityRecord>())

/** Ends what no phone has ended. By place the time counts in which the member was seen there: the battery may have run out. */
function endIfOver(member: Individual, record: ActivityRecord, waitsByCode = patience) {
  endIfLeft(member, record)
  const { EmployeeActivityID, ActivityTypeID, IsGeoLocated, DateAdded } = record
  if (record.IsCompleted || secondsSince(DateAdded) <= (IsGeoLocated ? patience : waitsByCode)) return
  if (IsGeoLocated) unheard.current.add(record)
  complete(record, minimumOf(ActivityTypeID, entriesOf(member)), IsGeoLocated ? secondsSeen(EmployeeActivityID) : 0)
}

/** A phone without a connection posts later where its member was: the stay was longer than it had seemed. */
export function prolong(member: Individual, record: ActivityRecord, seconds = secondsSeen(record.EmployeeActivityID)) {
  if (!unheard.current.has(record) || !record.Unpaid || seconds <= record.TotalDuration) return
  record.IsCompleted = false
  complete(record, minimumOf(record.ActivityTypeID, entriesOf(member)), seconds)
}

/** A phone that never heard of its check-in asks for it again. */
export function runningCheckin(member: Individual, isAskedFor: (record: ActivityRecord) => boolean) {
  const begun = recordsOf(member).filter((each) => !each.IsCompleted && isAskedFor(each))
  for (const record of begun) endIfOver(member, record)
  return begun.find((each) => !each.IsCompleted)
}

/** Why no check-in can begin with a code. */
function refusalOf({ IsActive, StartDate, EndDate, ActivityTypeID }: AppQRCode, typeID: number) {
  if (!IsActive) return 'This code is not in use.'
  if (StartDate && day(0) < StartDate) return 'This code is not valid yet.'
  if (EndDate && day(0) > EndDate) return 'This code is no longer valid.'
  if (ActivityTypeID !== typeID) return 'This code is for another activity.'
}

/** The code that began the check-in, or another one of its place. */
const belongsTo = (record: ActivityRecord, qrCode?: AppQRCode) =>
  !!qrCode &&
  (record.AppQRCodeID === qrCode.AppQRCodeID || (!!record.ActivityWhitelistID && record.ActivityWhitelistID === qrCode.ActivityWhitelistID))

// After a lost reply a screen shows its next live code: that too belongs to the check-in that runs.
editsOnRepeat('AddActivity\\AddQRActivity', (_, first) => (first.IsCompleted ? undefined : {}))

export const checkins: Answers = {
  'AddActivity\\AddQRActivity': ({ code, activityTypeID }, call) => {
    const member = individual(call)!
    const entries = entriesOf(member)
    const type = activityTypeByID(Number(activityTypeID))
    const scan = scanned(code)
    if (!type || !entries.some((each) => each.ActivityTypeID === type.ActivityTypeID && each.AllowQRCodeActivity)) {
      return refuse('This activity can not be recorded with a QR code.')
    }
    if (!scan) return refuse('This code does not belong to a place in your program. Please scan the Kestrova code at the entrance.')
    const { qrCode } = scan

    const running = runningCheckin(
      member,
      (each) => !!each.IsQRCoded && each.ActivityTypeID === type.ActivityTypeID && belongsTo(each, qrCode),
    )
    if (running) return ok(told(running))
    const refusal = refusalOf(qrCode, type.ActivityTypeID)
    if (refusal) return refuse(refusal)
    if (!scan.heldAt(moment(0))) return refuse(expired)

    const { AppQRCodeID, Count, BaseUnitID, ForceZeroMinimumSeconds } = qrCode
    const facility = places.find(qrCode.ActivityWhitelistID)
    const amount = Count !== null && BaseUnitID ? { BaseUnitID, Value: Count } : { BaseUnitID: units.visit, Value: 1 }
    const isTimed = !ForceZeroMinimumSeconds && minimumOf(type.ActivityTypeID, entries) > 0
    const when = inZone(moment(0), call.tz)
    const record = addRecord(member, type, when, [{ ...amount, Title: facility?.Title ?? null }], {
      HandedIn: when,
      IsCompleted: !isTimed,
      IsSelfReported: false,
      IsQRCoded: true,
      AppQRCodeID,
      ForceZeroMinimumSeconds,
      ...(facility && atPlace(facility)),
    })
    return ok(told(record))
  },

  'AddActivity\\QRActivityDone': ({ duration, code, employeeActivityID }, call) => {
    const member = individual(call)!
    const record = recordsOf(member).find((each) => each.EmployeeActivityID === Number(employeeActivityID) && each.IsQRCoded)
    if (!record) return refuse('This check-in is not known.')
    const scan = scanned(code)
    if (!belongsTo(record, scan?.qrCode) && code !== 'timedOutNoCredit' && code !== 'AppFixingNoCode') {
      return refuse(`This is not the code of ${record.Title}. Please scan the same code as at the start.`)
    }
    // It had to hold when the stay ended: a phone without a connection tells of that later.
    if (scan && !scan.heldAt(record.DateAdded, Number(duration) || 0)) return refuse(expired)
    complete(record, minimumOf(record.ActivityTypeID, entriesOf(member)), code === 'timedOutNoCredit' ? 0 : Number(duration) || 0)
    return ok(record)
  },

  'AddActivity\\UpdateGeoActivity': ({ employeeActivityID, duration, completed, status, latitude, longitude }, call) => {
    const member = individual(call)!
    const record = recordsOf(member).find((each) => each.EmployeeActivityID === Number(employeeActivityID) && each.IsGeoLocated)
    if (!record) return refuse('This check-in is not known.')
    if (status === 'inarea' && completed !== '1') seenInArea(record.EmployeeActivityID, pointIn(latitude, longitude))
    endIfLeft(member, record)
    if (completed === '1') complete(record, minimumOf(record.ActivityTypeID, entriesOf(member)), Number(duration) || 0)
    return ok(told(record))
  },

  'AddActivity\\GetCheckin': ({ employeeActivityID }, call) => {
    const member = individual(call)!
    const record = recordsOf(member).find((each) => each.EmployeeActivityID === Number(employeeActivityID))
    if (!record) return ok(null)
    endIfOver(member, record, longestSilence)
    return ok(told(record))
  },
}
