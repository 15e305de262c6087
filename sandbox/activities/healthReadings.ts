import dayjs from 'dayjs'
import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { activityTypeByID } from '../data/activities'
import { recordsOf, refusedFor, type ActivityRecord, type Span } from '../data/activityRecords'
import { isFor } from '../data/audiences'
import { units } from '../data/units'
import { addRecord, allAtOnce, changeRecord, dropRecord, reckonFrom } from '../plans/reckoning'
import { inZone, moment } from '../tools/dates'
import { titleOf, totals } from './measures'
import { isEligible } from './eligible'

/** Something that a health store has recorded; its times in milliseconds. */
export interface Reading {
  /** One of `typeIDs`; any other is passed over. */
  kind?: string
  start: number
  end?: number
  steps?: number
  meters?: number
}

const typeIDs = new Map<string | undefined, number>(Object.entries({ Walking: 2, Running: 3, Cycling: 4, Steps: 5, Sleep: 30 }))
const metersPerMile = 1609.344
const toTenths = (value: number) => Math.round(value * 10) / 10

function propertiesOf({ kind, start, end = start, steps = 0, meters = 0 }: Reading): ActivityProperty[] {
  const minutes = Math.round((end - start) / 60_000)
  const amounts = [
    [units.step, steps],
    [units.mile, meters / metersPerMile],
    kind === 'Sleep' ? [units.hour, toTenths(minutes / 60)] : [units.minute, minutes],
  ] as const
  return amounts.filter(([, Value]) => toTenths(Value) > 0).map(([BaseUnitID, Value]) => ({ BaseUnitID, Value, Title: null }))
}

/** What is shown of them. They count with all their digits. */
function rounded(type: ActivityType, properties: ActivityProperty[]) {
  const shown = properties.map((each) => ({ ...each, Value: toTenths(each.Value) }))
  return { Title: titleOf(type, shown), OriginalCount: shown[0]!.Value }
}

/** An activity as two readings of it are compared. */
interface Taken extends Span, Pick<ActivityRecord, 'ActivityTypeID' | 'ActivityDate'> {
  /** Steps, miles and seconds: the first in which two differ tells which is more. */
  size: number[]
}

const isSteps = ({ ActivityTypeID }: Taken) => ActivityTypeID === typeIDs.get('Steps')
const wholeDay = 24 * 3600_000

const sizeOf = ({ TotalSteps = 0, TotalMiles = 0, TotalDuration }: ReturnType<typeof totals>) => [TotalSteps, TotalMiles, TotalDuration]
const difference = (one: Taken, other: Taken) => one.size.map((each, index) => each - other.size[index]!).find(Boolean) ?? 0

/** Steps are counted by the day; of anything else, what overlaps is the same activity, whichever device has recorded it. */
function isSame(one: Taken, other: Taken) {
  if (one.ActivityTypeID !== other.ActivityTypeID) return false
  if (isSteps(one)) return one.ActivityDate.slice(0, 10) === other.ActivityDate.slice(0, 10)
  return one.from === other.from || (one.from < other.until && other.from < one.until)
}

/** What hasn't come from a health store has no more than its local time. */
function takenFrom(record: ActivityRecord): Taken & { record: ActivityRecord } {
  const { ActivityTypeID, ActivityDate, TotalDuration, Measured } = record
  const from = Measured?.from ?? dayjs(ActivityDate).valueOf()
  return { ActivityTypeID, ActivityDate, from, until: Measured?.until ?? from + TotalDuration * 1000, size: sizeOf(record), record }
}

/**
 * Makes activities of an upload, and tells whether anything was new. Every upload repeats the ones before it, so what a device has
 * reported before is changed in its place. Several phones may hold the same store.
 */
export function takeReadings(member: Individual, store: string, readings: Reading[], timeZone?: string, phone?: string) {
  const now = Date.parse(moment(0))
  const taken = readings.flatMap((reading) => {
    const type = activityTypeByID(typeIDs.get(reading.kind) ?? 0)
    const properties = propertiesOf(reading)
    const { start: from, end = from } = reading
    const ActivityDate = inZone(from, timeZone)
    if (!type?.CanDeviceReportActivity || !isFor(member, 'ActivityType', type.ActivityTypeID) || !properties.length) return []
    if (!isEligible(member, ActivityDate)) return []
    const until = reading.kind === 'Steps' ? Math.min(now, from + wholeDay) : end
    return { ActivityTypeID: type.ActivityTypeID, ActivityDate, from, until, size: sizeOf(totals(properties)), type, properties }
  })
  // A store may hold one run twice, of the watch and of an app.
  const distinct: typeof taken = []
  for (const each of taken.toSorted((one, other) => difference(other, one)))
    if (!distinct.some((other) => isSame(each, other))) distinct.push(each)

  const refused = refusedFor(member)
    .filter((each) => each.Sources?.includes(store))
    .map(takenFrom)
  // What was paid comes first: it stays.
  let known = recordsOf(member)
    .filter((each) => each.IsDeviceReported)
    .toSorted((one, other) => Number(one.Unpaid) - Number(other.Unpaid))
    .map(takenFrom)
  const changedIDs: number[] = []
  let updated = false
  allAtOnce(() => {
    for (const each of distinct.toSorted((one, other) => one.from - other.from)) {
      if (refused.some((other) => isSame(each, other))) continue
      const { type, properties, ActivityDate, from, until } = each
      const origin = { Sources: [store], Measured: { from, until, phone }, ...rounded(type, properties) }
      const [before, ...pieces] = known.filter((other) => isSame(each, other))
      if (before && !replaces(each, before, store, phone)) continue
      if (before) {
        // A run that came in pieces has become whole.
        const joined = pieces.filter((other) => other.record.Unpaid)
        known = known.filter((other) => !joined.includes(other))
        for (const { record } of joined) dropRecord(record)
        changeRecord(before.record, properties, origin)
        changedIDs.push(before.record.EmployeeActivityID)
      } else {
        const byDevice = { IsSelfReported: false, IsDeviceReported: true, Deletable: false }
        addRecord(member, type, ActivityDate, properties, { HandedIn: inZone(now, timeZone), ...byDevice, ...origin })
      }
      updated = true
    }
    if (changedIDs.length) reckonFrom({ ...member, EmployeeActivityID: Math.min(...changedIDs) })
  })
  return updated
}

function replaces(reading: Taken, before: ReturnType<typeof takenFrom>, store: string, phone?: string) {
  // In another time zone a day begins at another hour: steps that one day has counted would count on the next, too.
  const isOtherDay = isSteps(reading) && reading.from !== before.from
  if (isOtherDay && before.until - before.from >= wholeDay) return false
  const { Sources, Measured } = before.record
  const isSameSource = !!Sources?.includes(store) && Measured?.phone === phone
  const more = difference(reading, before)
  return isOtherDay || !isSameSource ? more > 0 : more !== 0
}
