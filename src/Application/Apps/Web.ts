/*
 * Puts the web app together: the HTTP interceptor as a service, then the set-up steps for files,
 * screens, failed calls, lost sessions, frames and unconfirmed members.
 */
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
import { holdUnconfirmed } from './Web/unconfirmed'

export class Web extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'web'

  override register() {
    // tellFailedCalls and leadToLogin set different members of consequences, so neither overwrites
    // the other.
    this.module()
      .factory('httpInterceptor', createHttpInterceptor)
      .config(interceptFiles)
      .config(this.appConfig)
      .config(tellFailedCalls)
      .config(leadToLogin)
      .config(chooseFrame)
      .config(holdUnconfirmed)
  }

  appConfig = () => {
    // Where two groups share a key the later one wins: workstation over administration over member
    // screens.
    registerScreens({ ...memberScreens, ...administrationScreens, ...workstationScreens })
    navigation.otherwise('/route')
    // followOtherPages runs once, here; the value it returns takes the place of includes.
    ownCalls.includes = followOtherPages()
  }
}
