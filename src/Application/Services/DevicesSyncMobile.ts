import { AbstractService } from '#framework/components'
import { createHealthKit, createSHealth } from './DevicesSyncMobile/HealthStores'

/**
 * `HealthKit` and `SHealth` are thin fronts that say no at once where the phone isn't the member's own; a store's
 * code loads only for those who use it. Each page starts a pass, which a stored time throttles. A pass owns its
 * answers and ends with a newer one, with its member, or with "Stop Auto Syncing".
 */
export class DevicesSyncWeb extends AbstractService {
  static moduleName = 'kestrova.services.devicesync'
  static requires = ['kestrova.services']
  static apps = ['mobile']

  override register() {
    this.module().factory('SHealth', createSHealth).factory('HealthKit', createHealthKit)
  }
}
