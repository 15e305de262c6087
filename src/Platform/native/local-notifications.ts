/*
 * Turns the plugin's permission answer into a boolean and forwards action types and taps; a
 * display state other than 'granted', such as 'prompt', counts as not allowed.
 */
import { LocalNotifications } from '@capacitor/local-notifications'
import type { LocalNotifications as LocalFacility } from '../local-notifications'

const localNotifications: LocalFacility = {
  areAllowed: async () => (await LocalNotifications.checkPermissions()).display === 'granted',
  registerActionTypes: (types) => LocalNotifications.registerActionTypes({ types }),
  onAction: (listener) => void LocalNotifications.addListener('localNotificationActionPerformed', listener),
}
export default localNotifications
