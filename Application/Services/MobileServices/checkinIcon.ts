import { dayjs, readDate } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    /** A timed check-in is open: the frame's bar shows its icon. */
    activityInProgress?: boolean
  }
}

interface StoredCheckin {
  IsCompleted?: boolean
  IsGeoLocated?: boolean
  IsQRCoded?: boolean
  DateAdded?: string
}

const hoursOpen = 3

function isOpen(checkin: unknown) {
  if (!checkin || typeof checkin !== 'object') return false
  const { IsCompleted, IsGeoLocated, IsQRCoded, DateAdded } = checkin as StoredCheckin
  const added = readDate(DateAdded)
  return !IsCompleted && !!(IsGeoLocated || IsQRCoded) && !!added?.isAfter(dayjs().subtract(hoursOpen, 'hour'))
}

/** Looks whether the member's stored check-in is still open. */
export async function refreshActivityInProgress() {
  try {
    root.activityInProgress = isOpen(await service('MobileStorage').get('CheckinActivity'))
  } catch {
    // Without a member there is nothing to read, and the store has reported it.
  }
}
