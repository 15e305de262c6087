/*
 * Registers the web screen for rewards in the company settings, with a template and no controller
 * named here.
 */
import { AbstractController } from '#framework/components'

export class PayoutSettings extends AbstractController {
  static moduleName = 'kestrova.controllers.payoutsettings'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
    this.registerScreen('app.companysettings.products.rewards', { templateUrl: 'Templates/companysettings_products_rewards' })
  }
}
