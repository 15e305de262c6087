import type { EmpActivity } from '#contract/AddActivity'
import { readDate } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'

const records = ['CheckinActivity', 'CheckinActivityAfterDone'] as const
const texts = [
  'CheckinActivityID',
  'CheckinStarttime',
  'CheckinLatitude',
  'CheckinLongitude',
  'CheckinAccuracy',
  'CheckinAction',
  'CheckinDuration',
  'CheckinActivityOutcome',
  'CheckinCode',
] as const

type RecordName = (typeof records)[number]
type TextName = (typeof texts)[number]

/** The current or last check-in of a member on this device. Numbers are stored as text. */
export type Checkin = { [Name in RecordName]: EmpActivity | null } & {
  [Name in TextName]: (Name extends 'CheckinAction' ? 'timerdone' | 'outofarea' : Name extends 'CheckinActivityOutcome' ? 'success' | 'fail' : string) | null
}
export type CheckinChanges = { [Name in keyof Checkin]?: Checkin[Name] | (Name extends RecordName ? never : number) }

/** What a check-in says of its end while it runs. */
export const noEnd = { CheckinAction: null, CheckinDuration: null, CheckinActivityOutcome: null, CheckinCode: null }

export interface CheckinState {
  read(): Promise<Checkin>
  /** Writes nothing any more once somebody else is signed in. */
  write(changes: CheckinChanges): Promise<void>
  /** The member whose check-in this is is still the one the app acts for. */
  isCurrent(): boolean
}

const memberID = () => root.RootData?.Individual?.EmployeeID
const kinds = Object.fromEntries([...records.map((name) => [name, 'obj']), ...texts.map((name) => [name, 'string'])]) as Record<keyof Checkin, 'obj' | 'string'>

/** The check-in of the member whom the app acts for now. */
export function checkinState(): CheckinState {
  const member = memberID()
  const isCurrent = () => memberID() === member
  return {
    isCurrent,
    async read() {
      const stored = await service('MobileStorage').getMulti(kinds)
      // A cleared record reads as the text "null".
      for (const name of records) if (typeof stored[name] !== 'object') stored[name] = null
      return stored as unknown as Checkin
    },
    async write(changes) {
      if (!isCurrent()) return
      const entries = Object.entries(changes).map(([name, value]) => [name, [value, kinds[name as keyof Checkin]]] as const)
      await service('MobileStorage').setMulti(Object.fromEntries(entries) as Record<string, [unknown, 'obj' | 'string']>)
    },
  }
}

/** A timed check-in that has not ended. */
export const isRunning = (activity: Pick<EmpActivity, 'IsCompleted' | 'IsGeoLocated' | 'IsQRCoded'> | null | undefined) =>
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

/** Which activity the check-in is on the server. */
export const checkinID = ({ CheckinActivityID, CheckinActivity }: Checkin) => CheckinActivityID ?? (CheckinActivity && String(CheckinActivity.EmployeeActivityID))
