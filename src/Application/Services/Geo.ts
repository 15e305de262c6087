import { AbstractService } from '#framework/components'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { createGeoTracker } from './Geo/GeoTracker'

export class Geo extends AbstractService {
  static moduleName = 'kestrova.services.geo'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('GeoTracker', createGeoTracker)
      // A stay belongs to its member, and the handle with which the service posts goes on to the next one.
      .run(() => on('contextBegins', () => void service('GeoTracker').Stop()))
  }
}
