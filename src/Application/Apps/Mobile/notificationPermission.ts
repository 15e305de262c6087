/*
 * Asks the platform whether notifications are allowed and keeps the answer on the root.
 */
import { utility } from '#app/Utility'
import { root } from '#framework/root'
import { localNotifications } from '#platform/local-notifications'

declare module '#framework/root' {
  interface Root {
    /** Whether the member lets the app show notifications. */
    allowsNotifications?: 'on' | 'off'
  }
}

export async function refreshAllowsNotifications() {
  try {
    root.allowsNotifications = (await localNotifications.areAllowed()) ? 'on' : 'off'
  } catch (error) {
    // The previous answer stays, or none if no check has succeeded yet.
    utility.Error(error)
  }
}
