import { AbstractService } from '#framework/components'
import { createHealthKit, createSHealth } from './DevicesSyncMobile/HealthStores'

export class DevicesSyncWeb extends AbstractService {
  static moduleName = 'kestrova.services.devicesync'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('HealthKit', createHealthKit)
      .factory('SHealth', createSHealth)
  }
}
