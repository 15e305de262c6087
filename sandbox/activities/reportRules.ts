import type { ActivityProperty, ActivityType, IPAT, ReportActivityParams } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { convertUnits, maximumFor } from '#contract/units'
import { attestationRefusal } from './attestations'
import { unitByID } from '../data/units'
import { moment } from '../tools/dates'
import { may, mayActAs } from '../server/who'

/** Why a report can't be recorded; nothing when it can. */
export function refusal(report: ReportActivityParams, real: Individual, members: Individual[], type: ActivityType, entries: IPAT[]) {
  return (
    whoRefusal(report, real, members, entries) ??
    dateRefusal(report.whenOccur, members, type) ??
    propertiesRefusal(report.properties, type, entries) ??
    attestationRefusal(report, entries)
  )
}

function whoRefusal({ reportingType }: ReportActivityParams, real: Individual, members: Individual[], entries: IPAT[]) {
  if (reportingType === 'SelfReported') {
    return entries.some((entry) => entry.AllowSelfReportedActivity) ? undefined : 'This activity can not be reported by hand.'
  }
  const right = { AdminReported: 'admin-reporting', KestrovaAdminReported: 'kestrova-admin-tools' }[reportingType]
  if (!right || !may(real, right)) return 'You may not report activities for others.'
  if (!members.length || !members.every((member) => mayActAs(real, member))) return 'Please choose people of your own organization.'
  const isAllowed = reportingType === 'KestrovaAdminReported' || entries.some((entry) => entry.AllowAdminReportedActivity)
  return isAllowed ? undefined : 'This activity can not be reported for others.'
}

function dateRefusal(when: string, members: Individual[], { ForcedDuration }: ActivityType) {
  if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(when) || Number.isNaN(Date.parse(when))) return 'The date of the activity is not valid.'
  // The member's day may be a day ahead of the server's.
  if (when > moment(1)) return 'The date of the activity lies in the future.'
  if (!ForcedDuration && when < moment(-367)) return 'The activity is too long ago.'
  const end = moment((Date.parse(when) - Date.now()) / 1000 + (ForcedDuration ?? 0), 'second')
  const isEligible = members.every(
    ({ EligibilityStart = '', EligibilityEnd }) => end >= EligibilityStart && (!EligibilityEnd || when <= EligibilityEnd),
  )
  return isEligible ? undefined : 'The activity lies outside the time of eligibility.'
}

function propertiesRefusal(properties: ActivityProperty[], type: ActivityType, entries: IPAT[]) {
  if (!Array.isArray(properties) || properties.length !== entries.length) return 'The report is not complete.'
  for (const [index, { BaseUnitID, Value }] of properties.entries()) {
    const asked = unitByID(entries[index]!.BaseUnitID)!
    const unit = unitByID(BaseUnitID)
    const isSameMeasure = unit === asked || (!!unit?.BaseMeasure && unit.BaseMeasure === asked.BaseMeasure)
    if (!unit || !isSameMeasure || typeof Value !== 'number' || !(Value > 0)) return 'The amount of the activity is not valid.'
    const maximum = maximumFor(type, asked.BaseUnitID)
    // A converted limit may be off by its last digits.
    if (maximum && Value > convertUnits(maximum.most, asked, unit) * (1 + 1e-9)) return 'The amount of the activity is too large.'
  }
}
