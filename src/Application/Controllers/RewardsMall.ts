/*
 * Registers the four screens of the rewards mall with their controllers, and ties the item calls
 * to the events that can change a member's balance. Each controller sits behind a dynamic import,
 * so its code is fetched only when that function is called.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class RewardsMall extends AbstractController {
  static moduleName = 'kestrova.controllers.rewardsmall'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    // MerchMallCtrl caches the item list for 600 seconds and loads it again on both of these
    // events. Both are therefore tied to the calls below, or a reload could show items for the old
    // balance.
    const byBalance = ['MerchMall\\GetMerchItems', 'MerchMall\\GetMerchItemDetails'] as const
    this.module()
      .controller('MerchMallCtrl', () => import('./RewardsMall/MerchMallCtrl'))
      .controller('MerchMallDetailsCtrl', () => import('./RewardsMall/MerchMallDetailsCtrl'))
      .controller('MerchMallOrderCtrl', () => import('./RewardsMall/MerchMallOrderCtrl'))
      .controller('MerchMallShoppingListCtrl', () => import('./RewardsMall/MerchMallShoppingListCtrl'))
      .run(staleAfter('payoutsChanged', ...byBalance))
      .run(staleAfter('activitiesChanged', ...byBalance))

    // MerchMallCtrl holds the search and page in its own variables, so they last only as long as
    // that instance does.
    this.registerScreen('app.rewardsmall', { templateUrl: 'Templates/rewards_rewardsmall', controller: 'MerchMallCtrl', sticky: true })
    this.registerScreen('app.rewardsmalldetails', {
      templateUrl: 'Templates/rewards_rewardsmall_details',
      controller: 'MerchMallDetailsCtrl',
      pageTitle: 'Rewards Mall - Product Details',
      cache: false,
      sticky: true,
    })
    this.registerScreen('app.rewardsmallorder', {
      templateUrl: 'Templates/rewards_rewardsmall_order',
      controller: 'MerchMallOrderCtrl',
      pageTitle: 'Rewards Mall - Order Item',
      cache: false,
      sticky: true,
    })
    this.registerScreen('app.rewardsmallshoppinglist', {
      templateUrl: 'Templates/rewards_rewardsmall_shoppinglist',
      controller: 'MerchMallShoppingListCtrl',
      pageTitle: 'Rewards Mall - Shopping List',
      cache: false,
    })
  }
}
