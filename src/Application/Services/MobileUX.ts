/*
 * Registers the factory of the phone's page set-up and sign-in checks for the mobile app, after
 * the modules for location, devices, notifications, menu and branding that it requires.
 */
import { AbstractService } from '#framework/components'
import { createMobileUX } from './MobileUX/MobileUX'

export class MobileUX extends AbstractService {
  static moduleName = 'kestrova.services.mobileux'
  static requires = [
    'kestrova.services',
    'kestrova.services.geo',
    'kestrova.services.appsdevices',
    'kestrova.services.devicesync',
    'kestrova.services.notifications',
    'kestrova.services.menu',
    'kestrova.services.branding',
  ]
  static apps = ['mobile']

  override register() {
    this.module().factory('MobileUX', createMobileUX)
  }
}
