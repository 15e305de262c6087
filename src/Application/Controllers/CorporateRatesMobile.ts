/*
 * Registers the corporate rates controller and its screen for the mobile app. The controller is
 * given as a function that imports it, so its code loads only when that is called.
 */
import { AbstractController } from '#framework/components'

export class CorporateRatesMobile extends AbstractController {
  static moduleName = 'kestrova.controllers.corporaterates'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.geo']
  static apps = ['mobile']

  override register() {
    this.module().controller('CorporateRatesCtrl', () => import('./CorporateRates/CorporateRatesCtrl'))
    this.registerScreen('app.corporate_rates', { templateUrl: 'Templates/map.app', controller: 'CorporateRatesCtrl' })
  }
}
