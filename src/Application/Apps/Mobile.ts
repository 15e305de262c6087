import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { RoutingStateBuilder } from '#framework/states'
import { memberScreens } from '#app/Screens/members'
import { defineMissing } from '#app/Screens/register'
import { createHttpInterceptor, interceptFiles } from './HttpInterceptor'
import { local } from './Local'
import { appRun } from './Mobile/appRun'
import { leadFailedCalls } from './Mobile/failedCalls'

export class Mobile extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'mobile'
  static requires = [
    'kestrova.services',
    'kestrova.services.geo',
    'kestrova.services.appsdevices',
    'kestrova.services.menu',
    'kestrova.services.unifyapi',
    'kestrova.services.minicache',
    'kestrova.services.devicesync',
    'kestrova.services.branding',
    'kestrova.services.kvcookies',
    'kestrova.services.notifications',
    'kestrova.services.loglocation',
    'kestrova.services.uitabs',
    'kestrova.services.scrollhash',
    'kestrova.services.mobileux',
    'kestrova.services.mobiletransitions',
    'kestrova.services.grid',
    'kestrova.services.celleditors',
    'kestrova.services.cellrenderers',
    'kestrova.controllers',
    'kestrova.controllers.account',
    'kestrova.controllers.support',
    'kestrova.controllers.addactivity',
    'kestrova.controllers.addbiometric',
    'kestrova.controllers.admin',
    'kestrova.controllers.appsdevices',
    'kestrova.controllers.auth',
    'kestrova.controllers.benefit',
    'kestrova.controllers.challenges',
    'kestrova.controllers.communicationprefs',
    'kestrova.controllers.corporaterates',
    'kestrova.controllers.dashboard',
    'kestrova.controllers.earnings',
    'kestrova.controllers.events',
    'kestrova.controllers.goals',
    'kestrova.controllers.goals.create',
    'kestrova.controllers.learn',
    'kestrova.controllers.myhealth',
    'kestrova.controllers.nolocation',
    'kestrova.controllers.timeline',
    'kestrova.controllers.requirements',
    'kestrova.controllers.resources',
    'kestrova.controllers.rewardsmall',
    'kestrova.controllers.rewardsettings',
    'kestrova.controllers.surveys',
    'kestrova.controllers.discounts',
    'kestrova.controllers.wishlistitems',
  ]

  override register() {
    this.module(this.config.moduleName, this.config.requires)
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
      views: { menuContent: { templateUrl: 'Templates/map.app' } },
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
      views: { menuContent: { templateUrl: 'Templates/commprefs' } },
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
    new RoutingStateBuilder().registerStates(navigation)
    defineMissing(memberScreens)
    navigation.otherwise('/dashboard/')
  }

  appRun = () => void appRun()
}
