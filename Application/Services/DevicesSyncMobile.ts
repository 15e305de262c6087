/*
 * Registers the device sync module from its configuration, with no required modules listed.
 */
import { AbstractService } from '#framework/components'

export class DevicesSyncWeb extends AbstractService {
  static moduleName = 'kestrova.services.devicesync'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
