/*
 * Registers the partner's profile and the list of organisations as web screens. Each controller is
 * given as a function that imports it, so registering loads none of their code. The controller
 * names have to be the same in both kinds of call.
 */
import { AbstractController } from '#framework/components'

export class PartnerSettings extends AbstractController {
  static moduleName = 'kestrova.controllers.partnersettings'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('PartnerProfileCtrl', () => import('./PartnerSettings/PartnerProfileCtrl'))
      .controller('ManageOrganizationsCtrl', () => import('./PartnerSettings/ManageOrganizationsCtrl'))

    this.registerScreen('app.partnersettings.profile', {
      templateUrl: 'Templates/partnersettings_profile',
      controller: 'PartnerProfileCtrl',
    })
    this.registerScreen('app.manage_organizations', {
      templateUrl: 'Templates/manage_organizations',
      controller: 'ManageOrganizationsCtrl',
    })
  }
}
