/*
 * Registers `createLogLocation` as the factory of `LogLocation`, in a module that names `mobile`
 * as its one app.
 */
import { AbstractService } from '#framework/components'
import { createLogLocation } from './LogLocation/LogLocation'

export class LogLocation extends AbstractService {
  static moduleName = 'kestrova.services.loglocation'
  static requires = ['kestrova.services', 'kestrova.services.geo']
  static apps = ['mobile']

  override register() {
    this.module().factory('LogLocation', createLogLocation)
  }
}
