import type { ActivityProperty } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { activityTypeByID } from '../data/activities'
import { addRecord, changeRecord, recordsOf } from '../data/activityRecords'
import { isFor } from '../data/audiences'
import { units } from '../data/units'
import { inZone, moment } from '../tools/dates'
import { titleOf } from './measures'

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

function propertiesOf({ kind, start, end = start, steps = 0, meters = 0 }: Reading): ActivityProperty[] {
  const minutes = Math.round((end - start) / 60_000)
  const amounts = [
    [units.step, steps],
    [units.mile, Math.round((meters / metersPerMile) * 10) / 10],
    kind === 'Sleep' ? [units.hour, Math.round(minutes / 6) / 10] : [units.minute, minutes],
  ] as const
  return amounts.filter(([, Value]) => Value > 0).map(([BaseUnitID, Value]) => ({ BaseUnitID, Value, Title: null }))
}

/**
 * Makes activities of an upload, and tells whether anything was new. Every upload repeats the ones before it, so a
 * reading takes the place of what a device has reported for the same moment, or for steps on the same day.
 */
export function takeReadings(member: Individual, store: string, readings: Reading[], timeZone?: string) {
  // Sweden writes its dates as the server does.
  const clock = new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' })
  const keyOf = (typeID: number, when: string) => `${typeID} ${typeID === typeIDs.get('Steps') ? when.slice(0, 10) : when}`
  const known = new Map(
    recordsOf(member)
      .filter((each) => each.IsDeviceReported)
      .map((each) => [keyOf(each.ActivityTypeID, each.ActivityDate), each]),
  )
  const origin = {
    HandedIn: inZone(moment(0), timeZone),
    IsSelfReported: false,
    IsDeviceReported: true,
    Sources: [store],
    Deletable: false,
  }

  let updated = false
  for (const reading of readings.toSorted((one, other) => one.start - other.start)) {
    const type = activityTypeByID(typeIDs.get(reading.kind) ?? 0)
    const properties = propertiesOf(reading)
    if (!type?.CanDeviceReportActivity || !isFor(member, 'ActivityType', type.ActivityTypeID) || !properties.length) continue
    const when = clock.format(reading.start)
    const key = keyOf(type.ActivityTypeID, when)
    const before = known.get(key)
    if (before?.Title === titleOf(type, properties)) continue
    if (before) changeRecord(before, properties)
    else known.set(key, addRecord(member, type, when, properties, origin))
    updated = true
  }
  return updated
}
