import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'
import { on } from '#framework/events'
import { service } from '#framework/modules'

declare module '#framework/events' {
  interface Events {
    /** Staff have saved a provider. */
    discountsChanged: []
  }
}

export class Discounts extends AbstractController {
  static moduleName = 'kestrova.controllers.discounts'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module()
      .controller('DiscountCtrl', () => import('./Discounts/DiscountCtrl'))
      .controller('DiscountItemCtrl', () => import('./Discounts/DiscountItemCtrl'))
      .run(keepPlaceToMember)
      .run(staleAfter('discountsChanged', 'Discounts\\GetDiscounts', 'Discounts\\GetDiscountsForAffiliate'))
    if (Environment.purpose === 'api') return
    this.registerScreen('app.discounts', { templateUrl: 'Templates/discounts', controller: 'DiscountCtrl', sticky: true })
    this.registerScreen('app.discount', { templateUrl: 'Templates/discount_affiliate', controller: 'DiscountItemCtrl', sticky: true })
  }
}

/** Or the next member would get the discounts around the last one's home. */
function keepPlaceToMember() {
  const forget = () => service('KvCookies').remove('loc')
  on('contextBegins', forget)
  // On the console a session may end without a log-out, and the next one begin at an identity provider.
  on('viewEnter', (state) => state === 'login' && forget())
}
