/*
 * Registers the web app's screens for editing providers of discounts: a list, and the screen of
 * one item with its controller. The code of the list and of the controller sits behind import
 * functions, so neither loads with this module.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class DiscountEditing extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.discountediting'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('DiscountAffiliateItemCtrl', () => import('./DiscountEditing/DiscountAffiliateItemCtrl'))
    this.registerList('discounts', () => import('./DiscountEditing/list'))
    this.registerScreen('discounts.item', {
      templateUrl: 'Templates/workstation/discount_affiliate_item',
      controller: 'DiscountAffiliateItemCtrl',
    })
  }
}
