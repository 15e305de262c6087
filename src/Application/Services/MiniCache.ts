/*
 * Registers `createMiniCache` as the factory for 'MiniCache', which makes the in-memory map
 * available as a service.
 */
import { AbstractService } from '#framework/components'
import { createMiniCache } from './MiniCache/MiniCache'

export class MiniCache extends AbstractService {
  static moduleName = 'kestrova.services.minicache'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().factory('MiniCache', createMiniCache)
  }
}
