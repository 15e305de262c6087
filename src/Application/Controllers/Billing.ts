/*
 * Registers the web's billing and escrow screens, each with a controller that is imported on
 * demand. Both sit under the app state by their names.
 */
import { AbstractController } from '#framework/components'

export class Billing extends AbstractController {
  static moduleName = 'kestrova.controllers.billing'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('BillingCtrl', () => import('./Billing/BillingCtrl'))
      .controller('EscrowCtrl', () => import('./Billing/EscrowCtrl'))
    this.registerScreen('app.billing', { templateUrl: 'Templates/billing', controller: 'BillingCtrl' })
    this.registerScreen('app.escrow', { templateUrl: 'Templates/escrow', controller: 'EscrowCtrl' })
  }
}
