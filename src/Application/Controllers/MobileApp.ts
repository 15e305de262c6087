/*
 * Registers the mobile app's controllers and the route states that use them. Everything hangs
 * below the abstract state 'app', whose template holds the menu; each child fills its menuContent
 * view. Controllers are tied to states by name only, so a renamed one must be changed in both
 * places. Six controllers are bundled, and the others are fetched by a dynamic import.
 */
import { AbstractController } from '#framework/components'
import { bundled } from '#framework/modules'
import { AppCtrl } from './MobileApp/AppCtrl'
import { ErrorCtrl } from './MobileApp/ErrorCtrl'
import { InactiveCtrl } from './MobileApp/InactiveCtrl'
import { LoginCtrl } from './MobileApp/LoginCtrl'
import { LogoutCtrl } from './MobileApp/LogoutCtrl'
import { UpgradeCtrl } from './MobileApp/UpgradeCtrl'

export class MobileControllers extends AbstractController {
  static moduleName = 'kestrova.controllers'
  static requires = [
    'kestrova.services',
    'kestrova.services.mobileux',
    'kestrova.services.geo',
    'kestrova.services.appsdevices',
    'kestrova.services.devicesync',
    'kestrova.services.notifications',
    'kestrova.services.menu',
    'kestrova.services.branding',
    'kestrova.services.kvcookies',
  ]
  static apps = ['mobile']

  override register() {
    // What must also open when nothing can be fetched is part of the first bundle.
    this.module()
      .controller('AppCtrl', bundled(AppCtrl))
      .controller('MainCtrl', () => import('./MobileApp/MainCtrl'))
      .controller('NeedsConfirmCtrl', () => import('./MobileApp/NeedsConfirmCtrl'))
      .controller('LoginCtrl', bundled(LoginCtrl))
      .controller('LogoutCtrl', bundled(LogoutCtrl))
      .controller('TOSPrivacyCtrl', () => import('./MobileApp/TOSPrivacyCtrl'))
      .controller('InactiveCtrl', bundled(InactiveCtrl))
      .controller('UpgradeCtrl', bundled(UpgradeCtrl))
      .controller('ErrorCtrl', bundled(ErrorCtrl))

    // Abstract, so it is not a destination itself and shows only around a child. It is registered
    // before the children that name it by their prefix.
    this.registerAvailableRouteState('app', {
      url: '',
      abstract: true,
      templateUrl: 'Templates/menu.app',
      first: true,
      controller: 'AppCtrl',
    })
    // Neither the template nor the controller is marked for the first bundle. showhelp names a
    // help text, which MainCtrl shows once.
    this.registerAvailableRouteState('app.dashboard', {
      url: '/dashboard/{showhelp}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/dashboard', controller: 'MainCtrl' } },
    })
    // Both parameters default to null and are squashed, so the address works without them. They
    // are listed as secret since they stand in the address.
    this.registerAvailableRouteState('app.login', {
      url: '/login/{reset}/{email}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/login.app', first: true, controller: 'LoginCtrl' } },
      secret: ['reset', 'email'],
      params: { reset: { value: null, squash: true }, email: { value: null, squash: true } },
    })
    this.registerAvailableRouteState('app.logout', {
      url: '/logout',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/logout.app', first: true, controller: 'LogoutCtrl' } },
    })
    // Bundled controllers go with first: true on their template, here as in the other such states;
    // a screen that must open without a connection needs both.
    this.registerAvailableRouteState('app.inactive', {
      url: '/inactive-account',
      views: { menuContent: { templateUrl: 'Templates/inactive.app', first: true, controller: 'InactiveCtrl' } },
    })
    this.registerAvailableRouteState('app.upgrade', {
      url: '/upgrade',
      views: { menuContent: { templateUrl: 'Templates/upgrade.app', first: true, controller: 'UpgradeCtrl' } },
    })
    // Only opt is part of the address. The other four are handed over as parameters, null unless
    // given, and ErrorScreen.Load reads all five.
    this.registerAvailableRouteState('app.error', {
      url: '/error/{opt}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/error.app', first: true, controller: 'ErrorCtrl' } },
      params: { msg: null, service: null, xhr: null, allParams: null },
    })
    // MainCtrl sends members here while PromptForTOSAgreement is set.
    this.registerAvailableRouteState('app.tosprivacy', {
      url: '/tosprivacy',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/tosprivacy.app', controller: 'TOSPrivacyCtrl' } },
    })
    this.registerAvailableRouteState('app.needsconfirmation', {
      url: '/needs-confirmation',
      views: { menuContent: { templateUrl: 'Templates/publicapp/needs_confirmation.app', controller: 'NeedsConfirmCtrl' } },
    })
  }
}
