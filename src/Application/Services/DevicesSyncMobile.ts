import { AbstractService } from '#framework/components'
import { createHealthKit, createSHealth } from './DevicesSyncMobile/HealthStores'

export class DevicesSyncWeb extends AbstractService {
  static moduleName = 'kestrova.services.devicesync'
  static requires = ['kestrova.services']
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires).factory('SHealth', createSHealth).factory('HealthKit', createHealthKit)
  }
}
