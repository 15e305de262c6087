import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

declare module '#framework/events' {
  interface Events {
    /** The member has proposed a request, or staff have dealt with a proposal. */
    proposalsChanged: []
    /** Staff have changed the board. */
    requestsChanged: []
  }
}

export class Wishlist extends AbstractController {
  static moduleName = 'kestrova.controllers.wishlistitems'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'api', 'mobile']

  override register() {
    this.module()
      .controller('WishlistCtrl', () => import('./Wishlist/WishlistCtrl'))
      .run(staleAfter('proposalsChanged', 'Dashboard\\GetEmpNotifications'))
    this.registerScreen('app.wishlistitems', { templateUrl: 'Templates/wishlist_items', controller: 'WishlistCtrl', sticky: true })
  }
}
