import dayjs from 'dayjs'
import { entriesFor, type ActivityProperty, type ActivityType, type BaseUnit, type ReportActivityParams } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { convertUnits, maximumFor } from '#contract/units'
import { attestationRefusal } from './attestations'
import { activityTypeByID, isAsked, unitsOf, type Offered } from '../data/activities'
import { isSameMeasure, unitByID } from '../data/units'
import { moment } from '../tools/dates'
import { looksAfter, may } from '../server/who'
import { isEligible } from './eligible'
import { reportableBy, reportableForOthers } from './reportable'

export const notOnOffer = 'Your plan does not offer this activity.'

/** An activity type with the member's entries for it; nothing where no plan of theirs has any. */
export function offerOf(member: Individual, activityTypeID: unknown, reportable = reportableBy) {
  const type = activityTypeByID(Number(activityTypeID))
  const entries = reportable(member).filter((entry) => entry.ActivityTypeID === type?.ActivityTypeID)
  return type && entries.length ? { type, entries } : undefined
}

/** The same with the entries by which an administrator reports for others. */
export const offerForOthers = (admin: Individual, activityTypeID: unknown) => offerOf(admin, activityTypeID, reportableForOthers)

type Report = Pick<ReportActivityParams, 'reportingType' | 'whenOccur'>

/** The entries by which a report is made. */
export const entriesOn = ({ reportingType, whenOccur }: Report, entries: Offered[]) =>
  entriesFor(reportingType, entries, String(whenOccur).slice(0, 10))

/** Why an entry doesn't take what was done on a day. */
export const endRefusal = ({ LastDay }: Pick<Offered, 'LastDay'>, day: string) =>
  LastDay && day.slice(0, 10) > LastDay ? `Your plan had this activity until ${dayjs(LastDay).format('MMM D, YYYY')}.` : undefined

/** What an activity notes of who reported it. */
export function originOf(reportingType: ReportActivityParams['reportingType'], AdminReportedID: number) {
  if (reportingType === 'SelfReported') return {}
  const mode = reportingType === 'AdminReported' ? { IsAdminReported: true } : { IsKestrovaAdminReported: true }
  return { IsSelfReported: false, AdminReportedID, ...mode }
}

function namesOf(members: Individual[]) {
  const names = members.slice(0, 20).map((each) => each.FullName)
  return names.join(', ') + (members.length > names.length ? ` and ${members.length - names.length} more` : '')
}

/** Why a report can't be recorded; nothing when it can. */
export function refusal(report: ReportActivityParams, real: Individual, members: Individual[], type: ActivityType, entries: Offered[]) {
  return (
    whoRefusal(report, real, members, entries) ??
    dateRefusal(report, members, type) ??
    planRefusal(report, members, type, entries) ??
    propertiesRefusal(report.properties, type, entries) ??
    attestationRefusal(report, entries)
  )
}

function whoRefusal({ reportingType }: ReportActivityParams, real: Individual, members: Individual[], entries: Offered[]) {
  if (reportingType === 'SelfReported') {
    if (entries.some((entry) => entry.AllowSelfReportedActivity)) return undefined
    const otherWay = entries.some((entry) => entry.AllowDocUploadActivity) ? ' Please upload a document.' : ''
    return `This activity can not be reported by hand for that day.${otherWay}`
  }
  const right = ({ AdminReported: 'admin-reporting', KestrovaAdminReported: 'kestrova-admin-tools' } as const)[reportingType]
  if (!right || !may(real, right)) return 'You may not report activities for others.'
  if (!members.length || !members.every((member) => looksAfter(real, member))) return 'Please choose people of your own organization.'
}

/** Whose plan lacks the activity, lacked it by then, leaves it to its members, or pays for another amount than is `asked`. */
function planRefusal(report: ReportActivityParams, members: Individual[], type: ActivityType, asked: Offered[]) {
  const entriesOf = (member: Individual) => entriesOn(report, offerOf(member, type.ActivityTypeID)?.entries ?? [])
  if (report.reportingType === 'SelfReported') return endRefusal(entriesOf(members[0]!)[0]!, report.whenOccur)
  const faults = members.map((member) => {
    const entries = entriesOf(member)
    if (!entries[0] || endRefusal(entries[0], report.whenOccur)) return 'was not in the plan of'
    const isAllowed = report.reportingType === 'KestrovaAdminReported' || entries.some((each) => each.AllowAdminReportedActivity)
    if (!isAllowed) return 'could not be reported by others for'
    return entries.some((each) => !each.IsExtra && isAsked(each, asked)) ? undefined : 'was counted in another unit for'
  })
  const fault = faults.find(Boolean)
  return fault && `This activity ${fault} ${namesOf(members.filter((_, index) => faults[index] === fault))} on that day.`
}

function dateRefusal({ whenOccur: when, reportingType }: ReportActivityParams, members: Individual[], { ForcedDuration }: ActivityType) {
  if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(when) || Number.isNaN(Date.parse(when))) return 'The date of the activity is not valid.'
  // The member's day may be a day ahead of the server's.
  if (when > moment(1)) return 'The date of the activity lies in the future.'
  if (!ForcedDuration && when < moment(-367)) return 'The activity is too long ago.'
  const end = moment((Date.parse(when) - Date.now()) / 1000 + (ForcedDuration ?? 0), 'second')
  const outside = members.filter((member) => !isEligible(member, when, end))
  if (!outside.length) return undefined
  return `The activity lies outside the time of eligibility${reportingType === 'SelfReported' ? '' : ` of ${namesOf(outside)}`}.`
}

function propertiesRefusal(properties: ActivityProperty[], type: ActivityType, entries: Offered[]) {
  const needed = entries.filter((each) => !each.IsExtra)
  if (!Array.isArray(properties) || properties.length < needed.length) return 'The report is not complete.'
  for (const [index, { BaseUnitID, Value }] of properties.entries()) {
    const isSame = (other: number) => isSameMeasure(other, BaseUnitID)
    const isRepeated = properties.slice(0, index).some((each) => isSame(each.BaseUnitID))
    // The challenge that counts an extra amount may have begun or ended since the form was opened.
    const asked = (needed[index] ? [needed[index].BaseUnitID] : isRepeated ? [] : unitsOf(type)).find(isSame)
    if (!asked || typeof Value !== 'number' || !(Value > 0)) return 'The amount of the activity is not valid.'
    if (isTooMuch(Value, unitByID(BaseUnitID)!, unitByID(asked)!, type)) return tooMuch
  }
}

export const tooMuch = 'The amount of the activity is too large.'

/** More than one report of a type may hold of what is `asked`. */
export function isTooMuch(value: number, unit: BaseUnit, asked: BaseUnit, type: ActivityType) {
  const maximum = maximumFor(type, asked.BaseUnitID)
  // A converted limit may be off by its last digits.
  return !!maximum && value > convertUnits(maximum.most, asked, unit) * (1 + 1e-9)
}
