/*
 * Registers the web screens for sign-in pages and identity providers, with their controllers
 * behind dynamic imports.
 */
import { AbstractController } from '#framework/components'

/** How an organisation's members come in: its own sign-in pages, and its or its partner's identity providers. */
export class SignInSettings extends AbstractController {
  static moduleName = 'kestrova.controllers.signinsettings'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('CompanyLoginSettingsCtrl', () => import('./SignInSettings/CompanyLoginSettingsCtrl'))
      .controller('AuthSourcesCtrl', () => import('./SignInSettings/AuthSourcesCtrl'))
      .controller('AuthSourceEditCtrl', () => import('./SignInSettings/AuthSourceEditCtrl'))

    this.registerScreen('app.companysettings.login', {
      templateUrl: 'Templates/companysettings_login',
      controller: 'CompanyLoginSettingsCtrl',
    })
    // Organisation and partner share templates and controllers; the two loops yield six screens,
    // such as `app.partnersettings.sso.edit`. The controllers tell the owners apart by the current
    // route.
    for (const list of ['app.companysettings.sso', 'app.partnersettings.sso'] as const) {
      this.registerScreen(list, { templateUrl: 'Templates/companysettings_sso', controller: 'AuthSourcesCtrl' })
      // The list controller navigates to its own route plus `.create` or `.edit`, so these
      // suffixes must stay in step with it.
      for (const editor of ['create', 'edit'] as const)
        this.registerScreen(`${list}.${editor}`, { templateUrl: 'Templates/authsource_edit', controller: 'AuthSourceEditCtrl' })
    }
  }
}
