/*
 * Turns the rows of an uploaded table into checked activities, and gathers a message for each row
 * that can't be taken. For every row, checkRows finds the member, the day and the amounts, then
 * puts them through `refusal` and looks for an earlier upload of the same. It records nothing
 * itself: activities and errors come back side by side, so a bad row doesn't stop the others.
 */
import type { ActivityProperty, ActivityType, ReportActivityParams } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import type { Offered } from '../data/activities'
import type { CheckedActivity } from '../data/activityFiles'
import { allRecords } from '../data/activityRecords'
import { membersByName } from '../data/people'
import { unitByID, units } from '../data/units'
import { dayIn, type FileRow, type Layout } from '../imports/reader'
import { entriesOn, refusal } from './reportRules'

const headings = {
  Email: ['Email', 'Email Address'],
  UniqueID: ['Employee ID', 'Unique ID'],
  Date: ['Activity Date', 'Date'],
  Place: ['Place', 'Location'],
  Minutes: ['Minutes', 'Duration'],
  Miles: ['Miles', 'Distance'],
  Count: ['Count', 'Steps', 'Amount'],
}
type Field = keyof typeof headings
type Values = FileRow<Field>['values']

export const activityLayout: Layout<Field> = { headings, needed: [['Email', 'UniqueID'], ['Date']] }

/** Who reports what, and for which organisation. */
export interface Reporting extends Pick<ReportActivityParams, 'reportingType'> {
  real: Individual
  EmployerID: number
  type: ActivityType
  entries: Offered[]
}

/**
 * Whether earlier files have added an activity of this type for the same member and day, but for what has been deleted since. Whoever
 * completes a list or corrects a row uploads it again; with another amount, it would count beside the first.
 */
export function addedBefore(ActivityTypeID: number) {
  const added = allRecords().filter((each) => each.ActivityFileID && each.ActivityTypeID === ActivityTypeID)
  const known = new Set(added.map((each) => `${each.EmployeeID} ${each.ActivityDate}`))
  // The time is part of the key, as in "17 2026-03-25 00:00:00". It matches because `check` sets
  // every row to midnight; another time there would let repeated rows through.
  return ({ EmployeeID, when }: CheckedActivity) => known.has(`${EmployeeID} ${when}`)
}

const alreadyAdded =
  'An earlier file has added an activity of this person for that day. Please leave the row out, and report a second activity by hand.'

/** Each row is a report by hand for one member. */
export function checkRows(rows: FileRow<Field>[], { real, EmployerID, type, entries, reportingType }: Reporting) {
  const named = membersByName(EmployerID)
  // Taken once, before the first row: two rows of one file for the same member and day don't block
  // each other.
  const isAdded = addedBefore(type.ActivityTypeID)
  const activities: CheckedActivity[] = []
  const errors: string[] = []
  for (const { line, values } of rows) {
    const checked = check(values)
    if (typeof checked === 'string') errors.push(`Row ${line}: ${checked}`)
    else activities.push(checked)
  }
  return { activities, errors }

  function check(values: Values): CheckedActivity | string {
    const names = [values.Email, values.UniqueID].filter((name) => name !== undefined)
    if (!names.length) return 'It has neither an email nor an employee ID.'
    const unknown = names.find((name) => !named(name))
    if (unknown) return `Nobody in your organization has the email or employee ID "${unknown}".`
    const member = named(names[0]!)!
    // Compares the objects themselves, so both lookups have to lead to the very same member.
    if (names.some((name) => named(name) !== member)) return 'The email and the employee ID belong to different people.'
    const day = dayIn(values.Date ?? '')
    if (!day) return 'The activity date must be a day like 3/25/2026.'
    const when = `${day} 00:00:00`
    const asked = entriesOn({ reportingType, whenOccur: when }, entries)
    // Keeps the order of the entries that aren't extra, since propertiesRefusal matches amounts to
    // them by position.
    const read = asked.filter((each) => !each.IsExtra).map((entry) => propertyOf(entry, values, type))
    const properties = read.filter((each) => typeof each !== 'string')
    const report = { activityTypeID: type.ActivityTypeID, whenOccur: when, properties, reportingType }
    // An unreadable amount is told first; `refusal` would otherwise find the list too short and
    // say only that the report is not complete.
    const reason = read.find((each) => typeof each === 'string') ?? refusal(report, real, [member], type, asked)
    if (reason) return reason
    const activity = { EmployeeID: member.EmployeeID, when, properties }
    return isAdded(activity) ? alreadyAdded : activity
  }
}

/**
 * The column sets the unit, not the entry: any entry measured as Duration is read from Minutes and
 * reported in minutes, even if it asks for hours.
 */
const columnOfMeasure: Record<string, [Field, unit: number]> = { Duration: ['Minutes', units.minute], Distance: ['Miles', units.mile] }

function propertyOf({ BaseUnitID }: Offered, values: Values, type: ActivityType): ActivityProperty | string {
  const { Dimension, BaseMeasure } = unitByID(BaseUnitID)!
  // A unit without a dimension has no amount to read, so the row itself counts as 1. The place
  // becomes its title only for the attendance unit of the type.
  if (!Dimension) return { BaseUnitID, Value: 1, Title: (BaseUnitID === type.AttendanceUnitID && values.Place) || null }
  const [field, unit] = columnOfMeasure[BaseMeasure ?? ''] ?? ['Count', BaseUnitID]
  const amount = values[field] ?? ''
  // "1,250.5" passes and becomes 1250.5, while "1,25", "-3" and an empty cell are turned down. A
  // zero passes here and is refused by propertiesRefusal.
  if (!/^(\d+|\d{1,3}(,\d{3})+)(\.\d+)?$/.test(amount)) return `${type.Type} needs a number under ${field}.`
  return { BaseUnitID: unit, Value: Number(amount.replaceAll(',', '')), Title: null }
}
