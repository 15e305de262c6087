/*
 * Registers `createKvCookies` as the factory of `KvCookies` on the service's module, whatever the
 * app.
 */
import { AbstractService } from '#framework/components'
import { createKvCookies } from './KvCookies/KvCookies'

export class KvCookies extends AbstractService {
  static moduleName = 'kestrova.services.kvcookies'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    this.module().factory('KvCookies', createKvCookies)
  }
}
