/*
 * Registers the module that its static fields describe, passing no arguments of its own.
 */
import { AbstractService } from '#framework/components'

export class AppsDevices extends AbstractService {
  static moduleName = 'kestrova.services.appsdevices'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    this.module()
  }
}
