import { AbstractService } from '#framework/components'
import { createGeoTracker } from './Geo/GeoTracker'

export class Geo extends AbstractService {
  static moduleName = 'kestrova.services.geo'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires).factory('GeoTracker', createGeoTracker)
  }
}
