/*
 * Registers createScrollHash as the service 'scrollhash' for every app, under the module name that
 * other modules can require.
 */
import { AbstractService } from '#framework/components'
import { createScrollHash } from './ScrollHash/ScrollHash'

export class UITabs extends AbstractService {
  static moduleName = 'kestrova.services.scrollhash'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    this.module().factory('scrollhash', createScrollHash)
  }
}
