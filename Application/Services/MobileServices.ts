import { AbstractService } from '#framework/components'
import { createPageServ } from './MobileServices/PageServ'
import { createEmitService } from './MobileServices/EmitService'
import { bignumber, formatAmount, indefiniteArticle, ordinal, startFrom, toTrusted, toTrustedURL } from './MobileServices/filters'

export class MobileServices extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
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
