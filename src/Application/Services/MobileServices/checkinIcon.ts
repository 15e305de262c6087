import { checkinState, isOpen } from '#app/Services/Geo/checkinState'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    /** A timed check-in is open: the frame's bar shows its icon. */
    activityInProgress?: boolean
  }
}

/** Looks whether the member's stored check-in is still open. */
export async function refreshActivityInProgress() {
  try {
    root.activityInProgress = isOpen(await checkinState().read())
  } catch {
    // Without a member there is nothing to read, and the store has reported it.
  }
}
