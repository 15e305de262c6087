/*
 * Registers a module without screens or controllers; its run step ties the `activitiesChanged`
 * event to the `MyBenefits\\EarningsDetails` endpoint through `staleAfter`.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Earnings extends AbstractController {
  static moduleName = 'kestrova.controllers.earnings'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module().run(staleAfter('activitiesChanged', 'MyBenefits\\EarningsDetails'))
  }
}
