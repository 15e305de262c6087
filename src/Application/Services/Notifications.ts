/*
 * Makes the Notifications service available to the mobile app; the work itself is left to what
 * createNotifications returns.
 */
import { AbstractService } from '#framework/components'
import { createNotifications } from './Notifications/Notifications'

export class Notifications extends AbstractService {
  static moduleName = 'kestrova.services.notifications'
  static requires = ['kestrova.services', 'kestrova.services.devicesync', 'kestrova.services.loglocation']
  static apps = ['mobile']

  override register() {
    this.module().factory('Notifications', createNotifications)
  }
}
