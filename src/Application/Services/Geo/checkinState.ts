import type { EmpActivity } from '#contract/AddActivity'
import { readDate } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'

/** The current or last check-in of a member on this device. What is a number here reads back as its text. */
export interface Checkin {
  /** While it runs; cleared once it has ended. */
  CheckinActivity: EmpActivity | null
  /** As the server had it at the end. */
  CheckinActivityAfterDone: EmpActivity | null
  CheckinActivityID: string | number | null
  /** By the device's clock, in milliseconds. */
  CheckinStarttime: string | number | null
  CheckinLatitude: string | number | null
  CheckinLongitude: string | number | null
  CheckinAccuracy: string | number | null
  /** How it ended; nothing while it runs. */
  CheckinAction: 'timerdone' | 'outofarea' | null
  /** Seconds. */
  CheckinDuration: string | number | null
  /** Whether the server has confirmed the end. */
  CheckinActivityOutcome: 'success' | 'fail' | null
  /** The code that ended it, until the server has confirmed that. */
  CheckinCode: string | null
}

const kinds: Record<keyof Checkin, 'obj' | 'string'> = {
  CheckinActivity: 'obj',
  CheckinActivityAfterDone: 'obj',
  CheckinActivityID: 'string',
  CheckinStarttime: 'string',
  CheckinLatitude: 'string',
  CheckinLongitude: 'string',
  CheckinAccuracy: 'string',
  CheckinAction: 'string',
  CheckinDuration: 'string',
  CheckinActivityOutcome: 'string',
  CheckinCode: 'string',
}

/** What a check-in says of its end while it runs. */
export const noEnd = { CheckinAction: null, CheckinDuration: null, CheckinActivityOutcome: null, CheckinCode: null }

export interface CheckinState {
  read(): Promise<Checkin>
  /** Writes nothing any more once somebody else is signed in. */
  write(changes: Partial<Checkin>): Promise<void>
  /** The member whose check-in this is is still the one the app acts for. */
  isCurrent(): boolean
}

const memberID = () => root.RootData?.Individual?.EmployeeID

/** The check-in of the member whom the app acts for now. */
export function checkinState(): CheckinState {
  const member = memberID()
  const isCurrent = () => memberID() === member
  return {
    isCurrent,
    async read() {
      const stored = await service('MobileStorage').getMulti(kinds)
      // A cleared record reads as the text "null".
      const read = Object.entries(stored).map(([name, value]) => [
        name,
        kinds[name as keyof Checkin] === 'obj' && typeof value !== 'object' ? null : value,
      ])
      return Object.fromEntries(read) as Checkin
    },
    async write(changes) {
      if (!isCurrent()) return
      const entries = Object.entries(changes).map(([name, value]) => [name, [value, kinds[name as keyof Checkin]]] as const)
      await service('MobileStorage').setMulti(Object.fromEntries(entries) as Record<string, [unknown, 'obj' | 'string']>)
    },
  }
}

/** A timed check-in that has not ended. */
export const isRunning = (activity: EmpActivity | null | undefined) =>
  !!activity && !activity.IsCompleted && !!(activity.IsGeoLocated || activity.IsQRCoded)

/** The check-in has ended on this device, and the server has not confirmed it. */
export const isUnconfirmed = ({ CheckinAction, CheckinActivityOutcome }: Checkin) => !!CheckinAction && CheckinActivityOutcome === 'fail'

/** The server has said that the check-in is over, and nothing is left to do for it. */
export const isSettled = (stored: Checkin, id: string) =>
  !isUnconfirmed(stored) &&
  [stored.CheckinActivity, stored.CheckinActivityAfterDone].some((each) => each?.IsCompleted && String(each.EmployeeActivityID) === id)

/** When it began, by the device's clock where that is known. */
export const startOf = ({ CheckinStarttime }: Checkin, { DateAdded }: EmpActivity) =>
  CheckinStarttime ? Number(CheckinStarttime) : (readDate(DateAdded)?.valueOf() ?? Date.now())

/** It runs, and the done screen would time it. The server's own time says nothing of its age to a phone in another zone. */
export const isOpen = (stored: Checkin) =>
  isRunning(stored.CheckinActivity) &&
  Date.now() - startOf(stored, stored.CheckinActivity!) < service('GeoTracker').maxDurationSeconds * 1000

/** Which activity the check-in is on the server; the empty text for none. */
export const checkinID = ({ CheckinActivityID, CheckinActivity }: Checkin) =>
  String(CheckinActivityID ?? CheckinActivity?.EmployeeActivityID ?? '')
