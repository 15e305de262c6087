/*
 * Adapts Capacitor's push plugin: the permission becomes a boolean, and the token is unwrapped for
 * the listener.
 */
import { PushNotifications } from '@capacitor/push-notifications'
import type { PushNotifications as PushFacility } from '../push-notifications'

const pushNotifications: PushFacility = {
  requestPermission: async () => (await PushNotifications.requestPermissions()).receive === 'granted',
  register: () => PushNotifications.register(),
  // The token comes with this event, not with the promise of register(), so the listener has to be
  // there before register() is called.
  onRegistration: (listener) => void PushNotifications.addListener('registration', ({ value }) => listener(value)),
  onRegistrationError: (listener) => void PushNotifications.addListener('registrationError', listener),
  onAction: (listener) => void PushNotifications.addListener('pushNotificationActionPerformed', listener),
}
export default pushNotifications
