/*
 * Sets up the app of the api pages: it registers the HTTP interceptor and a row of configuration
 * steps on the module. Its own step declares the dashboard, then the screens of members and
 * administration, and sends unknown addresses to the dashboard.
 */
import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { ownCalls } from '#app/Services/MobileUnifyAPI/context'
import { followOtherPages } from '#app/Services/Portal/context'
import { administrationScreens } from '#app/Screens/administration'
import { memberScreens } from '#app/Screens/members'
import { registerScreens } from '#app/Screens/register'
import { createHttpInterceptor, interceptFiles } from './HttpInterceptor'
import { askForSignIn, tellFailedCalls } from './Web/failedCalls'
import { chooseFrame } from './Web/frames'

export class Api extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'api'

  override register() {
    this.module()
      .factory('httpInterceptor', createHttpInterceptor)
      .config(interceptFiles)
      .config(this.appConfig)
      .config(tellFailedCalls)
      .config(askForSignIn)
      .config(chooseFrame)
  }

  appConfig = () => {
    navigation.state('app.dashboard', { url: '/dashboard/{showhelp}', views: { 'dashboard@app': { templateUrl: 'Templates/empty' } } })
    // Should both sets hold a screen under one key, the administration's replaces the member's.
    registerScreens({ ...memberScreens, ...administrationScreens })
    // This fits the dashboard's own address with `showhelp` left empty.
    navigation.otherwise('/dashboard/')
    ownCalls.includes = followOtherPages()
  }
}
