/*
 * Gives the staff three lists, of requests, proposals and types, and a screen for one record of
 * each. Every controller sits behind a dynamic import, so its code is fetched apart from this
 * class.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

/** The staff's side of the request board. */
export class WishlistEditing extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.wishlistediting'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('WishlistItemItemCtrl', () => import('./WishlistEditing/WishlistItemItemCtrl'))
      .controller('WishlistProposalItemCtrl', () => import('./WishlistEditing/WishlistProposalItemCtrl'))
      .controller('WishlistTypeItemCtrl', () => import('./WishlistEditing/WishlistTypeItemCtrl'))
    // `registerList` makes the list's screen and its controller's name itself; only the item
    // screens need theirs spelled out.
    this.registerList('wishlist_items', () => import('./WishlistEditing/items'))
    this.registerList('wishlist_proposals', () => import('./WishlistEditing/proposals'))
    this.registerList('wishlist_types', () => import('./WishlistEditing/types'))
    // The list's record gives this same state as its `item`, which is what a row opens.
    this.registerScreen('wishlist_items.item', {
      templateUrl: 'Templates/workstation/wishlist_item_item',
      controller: 'WishlistItemItemCtrl',
    })
    this.registerScreen('wishlist_proposals.item', {
      templateUrl: 'Templates/workstation/wishlist_proposal_item',
      controller: 'WishlistProposalItemCtrl',
    })
    this.registerScreen('wishlist_types.item', {
      templateUrl: 'Templates/workstation/wishlist_type_item',
      controller: 'WishlistTypeItemCtrl',
    })
  }
}
