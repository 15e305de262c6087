/*
 * Registers the factory of the service that completes a log-out; its module requires the mini
 * cache, which the log-out flushes.
 */
import { AbstractService } from '#framework/components'
import { createMobileTransitions } from './MobileTransitions/MobileTransitions'

export class MobileTransitions extends AbstractService {
  static moduleName = 'kestrova.services.mobiletransitions'
  static requires = ['kestrova.services.minicache']
  static apps = ['*']

  override register() {
    this.module().factory('MobileTransitions', createMobileTransitions)
  }
}
