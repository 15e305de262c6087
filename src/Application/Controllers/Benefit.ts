/*
 * Registers the rewards screen and its controller, and ties two events to the requests whose
 * replies they outdate.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Benefit extends AbstractController {
  static moduleName = 'kestrova.controllers.benefit'
  static requires = ['kestrova.controllers', 'kestrova.services.uitabs', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module()
      .controller('BenefitCtrl', () => import('./Benefit/BenefitCtrl'))
      .run(staleAfter('activitiesChanged', 'MyBenefits\\BenefitsPaymentPrefs'))
      .run(staleAfter('payoutsChanged', 'MyBenefits\\BenefitsPaymentPrefs', 'Reports\\GetDisbursements'))
    // Both are null unless given. BenefitCtrl hands `tab` to the tab set and scrolls to `hash`
    // when the address has no fragment of its own.
    const params = { tab: { value: null, squash: true }, hash: { value: null, squash: true } }
    this.registerScreen('app.rewards', { templateUrl: 'Templates/benefits', controller: 'BenefitCtrl', cache: false, params })
  }
}
