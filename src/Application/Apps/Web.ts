import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { ownCalls } from '#app/Services/MobileUnifyAPI/context'
import { followOtherPages } from '#app/Services/Portal/context'
import { administrationScreens } from '#app/Screens/administration'
import { memberScreens } from '#app/Screens/members'
import { registerScreens } from '#app/Screens/register'
import { workstationScreens } from '#app/Screens/workstation'
import { createHttpInterceptor, interceptFiles } from './HttpInterceptor'
import { leadToLogin, tellFailedCalls } from './Web/failedCalls'
import { chooseFrame } from './Web/frames'

export class Web extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'web'
  static requires = [
    'kestrova.services',
    'kestrova.services.unifyapi',
    'kestrova.services.menu',
    'kestrova.services.branding',
    'kestrova.services.kvcookies',
    'kestrova.services.portal',
    'kestrova.services.grid',
    'kestrova.services.cellrenderers',
    'kestrova.services.scrollhash',
    'kestrova.services.uitabs',
    'kestrova.controllers',
    'kestrova.controllers.account',
    'kestrova.controllers.addactivity',
    'kestrova.controllers.auth',
    'kestrova.controllers.dashboard',
    'kestrova.controllers.resources',
    'kestrova.controllers.support',
    'kestrova.controllers.timeline',
  ]

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('httpInterceptor', createHttpInterceptor)
      .config(interceptFiles)
      .config(this.appConfig)
      .config(tellFailedCalls)
      .config(leadToLogin)
      .config(chooseFrame)
  }

  appConfig = () => {
    registerScreens({ ...memberScreens, ...administrationScreens, ...workstationScreens })
    navigation.otherwise('/route')
    ownCalls.includes = followOtherPages()
  }
}
