import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { memberScreens } from '#app/Screens/members'
import { defineMissing, registerScreens } from '#app/Screens/register'
import { createHttpInterceptor, interceptFiles } from './HttpInterceptor'
import { local } from './Local'
import { appRun } from './Mobile/appRun'
import { leadFailedCalls } from './Mobile/failedCalls'

export class Mobile extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'mobile'

  override register() {
    this.module(this.config.moduleName)
      .constant('Local', local)
      .factory('httpInterceptor', createHttpInterceptor)
      .config(interceptFiles)
      .config(this.appConfig)
      .config(leadFailedCalls)
      .run(this.appRun)
  }

  appConfig = () => {
    navigation.state('app.corporate_rates', {
      url: '/corporate-rates',
      views: { menuContent: { templateUrl: 'Templates/map.app', controller: 'CorporateRatesCtrl' } },
    })
    navigation.state('app.login', {
      url: '/login/{reset}/{email}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/login.app', first: true, controller: 'LoginCtrl' } },
      secret: ['reset', 'email'],
      params: { reset: { value: null, squash: true }, email: { value: null, squash: true } },
    })
    navigation.state('app.logout', {
      url: '/logout',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/logout.app', first: true, controller: 'LogoutCtrl' } },
    })
    navigation.state('app.communicationprefs', {
      url: '/communication-preferences',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/commprefs', controller: 'CommPrefsCtrl' } },
    })
    navigation.state('app.inactive', {
      url: '/inactive-account',
      views: { menuContent: { templateUrl: 'Templates/inactive.app', first: true, controller: 'InactiveCtrl' } },
    })
    navigation.state('app.upgrade', {
      url: '/upgrade',
      views: { menuContent: { templateUrl: 'Templates/upgrade.app', first: true, controller: 'UpgradeCtrl' } },
    })
    navigation.state('app.error', {
      url: '/error/{opt}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/error.app', first: true, controller: 'ErrorCtrl' } },
      params: { msg: null, service: null, xhr: null, allParams: null },
    })
    navigation.state('app.tosprivacy', {
      url: '/tosprivacy',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/tosprivacy.app', controller: 'TOSPrivacyCtrl' } },
    })
    registerScreens(memberScreens)
    defineMissing(memberScreens)
    navigation.otherwise('/dashboard/')
  }

  appRun = () => void appRun()
}
