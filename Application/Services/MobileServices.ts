/*
 * Registers the phone's services and the filters for its templates in one module. The factories
 * are handed over as functions, and the names beside them are the keys that `service()` takes.
 * `UIKit` registers under the same module name and adds `UI` to it.
 */
import { AbstractService } from '#framework/components'
import { createMobileStorage } from './MobileServices/MobileStorage'
import { createPortal } from './MobileServices/Portal'
import { createPageServ } from './MobileServices/PageServ'
import { createEmitService } from './MobileServices/EmitService'
import { bignumber, formatAmount, indefiniteArticle, ordinal, startFrom, toTrusted, toTrustedURL } from './MobileServices/filters'

export class MobileServices extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    // `createPortal` asks for `MobileStorage` only when its cookies are cleared, not while it is
    // being created, so these two don't depend on their order here.
    this.module(this.config.moduleName, this.config.requires)
      .factory('MobileStorage', createMobileStorage)
      .factory('Portal', createPortal)
      .factory('PageServ', createPageServ)
      .factory('EmitService', createEmitService)
      .filter('toTrusted', toTrusted)
      .filter('toTrustedURL', toTrustedURL)
      .filter('formatAmount', formatAmount)
      .filter('ordinal', ordinal)
      .filter('bignumber', bignumber)
      .filter('startFrom', startFrom)
      .filter('indefiniteArticle', indefiniteArticle)
  }
}
