import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { registerScreens } from '#app/Screens/register'
import { createHttpInterceptor, interceptFiles } from './HttpInterceptor'
import { tellFailedCalls } from './Web/failedCalls'
import { chooseFrame } from './Web/frames'

export class Api extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'api'
  static requires = [
    'kestrova.services',
    'kestrova.services.unifyapi',
    'kestrova.services.menu',
    'kestrova.services.kvcookies',
    'kestrova.services.portal',
    'kestrova.services.scrollhash',
    'kestrova.services.uitabs',
    'kestrova.controllers',
    'kestrova.controllers.addactivity',
    'kestrova.controllers.support',
    'kestrova.controllers.resources',
    'kestrova.controllers.timeline',
  ]

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('httpInterceptor', createHttpInterceptor)
      .config(interceptFiles)
      .config(this.appConfig)
      .config(tellFailedCalls)
      .config(chooseFrame)
  }

  appConfig = () => {
    navigation.state('app.dashboard', { url: '/dashboard/{showhelp}', views: { 'dashboard@app': { templateUrl: 'Templates/empty' } } })
    registerScreens()
    navigation.otherwise('/dashboard/')
  }
}
