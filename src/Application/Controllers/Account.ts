/*
 * Ties the account screen to its controller, whose code sits behind a dynamic import and is
 * fetched only when that loader is called.
 */
import { AbstractController } from '#framework/components'

export class Account extends AbstractController {
  static moduleName = 'kestrova.controllers.account'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    this.module().controller('AccountCtrl', () => import('./Account/AccountCtrl'))
    this.registerScreen('app.account', { templateUrl: 'Templates/account', controller: 'AccountCtrl', cache: false })
  }
}
