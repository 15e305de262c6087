/*
 * Registers the company settings controllers and ties them to the screens below
 * app.companysettings. The name given to a controller is the link: a screen's controller string
 * has to match it exactly. The controllers sit behind dynamic imports, so their code is fetched
 * when the import function runs, not when this module loads.
 */
import { AbstractController } from '#framework/components'

export class CompanySettings extends AbstractController {
  static moduleName = 'kestrova.controllers.companysettings'
  /**
   * Console, whose moduleName is kestrova.controllers, registers app.companysettings, the parent
   * that these screen names build on.
   */
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('CompanyProfileCtrl', () => import('./CompanySettings/CompanyProfileCtrl'))
      .controller('CompanyContactsCtrl', () => import('./CompanySettings/CompanyContactsCtrl'))
      .controller('CompanyDeactivateCtrl', () => import('./CompanySettings/CompanyDeactivateCtrl'))
      .controller('CompanyIntegrationsCtrl', () => import('./CompanySettings/CompanyIntegrationsCtrl'))
      .controller('IntegrationProviderCtrl', () => import('./CompanySettings/IntegrationProviderCtrl'))
      .controller('CompanySftpCtrl', () => import('./CompanySettings/CompanySftpCtrl'))

    this.registerScreen('app.companysettings.profile', {
      templateUrl: 'Templates/companysettings_profile',
      controller: 'CompanyProfileCtrl',
    })
    this.registerScreen('app.companysettings.contacts', {
      templateUrl: 'Templates/companysettings_contacts',
      controller: 'CompanyContactsCtrl',
    })
    this.registerScreen('app.companysettings.deactivate', {
      templateUrl: 'Templates/companysettings_deactivate',
      controller: 'CompanyDeactivateCtrl',
    })
    this.registerScreen('app.companysettings.integrations', {
      templateUrl: 'Templates/companysettings_integrations',
      controller: 'CompanyIntegrationsCtrl',
    })
    this.registerScreen('app.companysettings.provider', {
      templateUrl: 'Templates/companysettings_integrations_provider',
      controller: 'IntegrationProviderCtrl',
      // Left in the address, it would tell of the same return at each reload.
      secret: ['returned'],
    })
    this.registerScreen('app.companysettings.sftp', { templateUrl: 'Templates/companysettings_sftp', controller: 'CompanySftpCtrl' })
    // Has no controller of its own: its state comes through useSftp from CompanySftpCtrl, so it
    // must stay nested under the sftp screen. That controller also navigates to this name and
    // compares against it as a string.
    this.registerScreen('app.companysettings.sftp.pagetwo', { templateUrl: 'Templates/companysettings_sftp_new' })
  }
}
