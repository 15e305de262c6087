import { AbstractService } from '#framework/components'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { createGeoTracker } from './Geo/GeoTracker'

/**
 * A check-in by location is followed twice: by the tracker (`Geo/tracking`) while the app runs, and by the server,
 * to which the device's background service posts also while the app is closed.
 */
export class Geo extends AbstractService {
  static moduleName = 'kestrova.services.geo'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module()
      .factory('GeoTracker', createGeoTracker)
      // A stay belongs to its member, and the handle with which the service posts goes on to the next one.
      .run(() => on('contextBegins', () => void service('GeoTracker').Stop()))
  }
}
