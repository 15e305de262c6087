import type { EmpActivity } from '#contract/AddActivity'
import { isRunning } from '#app/Services/Geo/checkinState'
import { dayjs, readDate } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    /** A timed check-in is open: the frame's bar shows its icon. */
    activityInProgress?: boolean
  }
}

const hoursOpen = 3

function isOpen(checkin: EmpActivity | null) {
  const added = readDate(checkin?.DateAdded)
  return isRunning(checkin) && !!added?.isAfter(dayjs().subtract(hoursOpen, 'hour'))
}

/** Looks whether the member's stored check-in is still open. */
export async function refreshActivityInProgress() {
  try {
    const stored = await service('MobileStorage').get('CheckinActivity')
    root.activityInProgress = isOpen(typeof stored === 'object' ? (stored as EmpActivity | null) : null)
  } catch {
    // Without a member there is nothing to read, and the store has reported it.
  }
}
