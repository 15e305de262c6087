/*
 * Registers `createUnifyAPI` as the factory of the `UnifyAPI` service for every app, in a module
 * that requires the cache and cookie services it uses.
 */
import { AbstractService } from '#framework/components'
import { createUnifyAPI } from './MobileUnifyAPI/UnifyAPI'

export class MobileUnifyAPI extends AbstractService {
  static moduleName = 'kestrova.services.unifyapi'
  static requires = [
    'kestrova.services',
    'kestrova.services.minicache',
    'kestrova.services.kvcookies',
    'kestrova.services.mobiletransitions',
  ]
  static apps = ['*']

  override register() {
    this.module().factory('UnifyAPI', createUnifyAPI)
  }
}
