/*
 * Puts the phone app together: the local values and the HTTP interceptor are handed over as
 * services, then come the set-up steps for files, screens and failed calls, and last the start.
 * The work itself is done in the imported functions.
 */
import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { memberScreens } from '#app/Screens/members'
import { registerScreens } from '#app/Screens/register'
import { createHttpInterceptor, interceptFiles } from './HttpInterceptor'
import { local } from './Local'
import { appRun } from './Mobile/appRun'
import { leadFailedCalls } from './Mobile/failedCalls'

/** A deep link opens the first state whose address holds its word, and tries these before all others. */
const shellStates = [
  'app.corporate_rates',
  'app.login',
  'app.logout',
  'app.communicationprefs',
  'app.inactive',
  'app.upgrade',
  'app.error',
  'app.tosprivacy',
]

export class Mobile extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'mobile'

  override register() {
    this.module()
      .constant('Local', local)
      .factory('httpInterceptor', createHttpInterceptor)
      .config(interceptFiles)
      .config(this.appConfig)
      .config(leadFailedCalls)
      .run(this.appRun)
  }

  /**
   * An arrow field, so that register can hand it over without its object. It exists once the
   * constructor has run, so register must not be called earlier.
   */
  appConfig = () => {
    registerScreens(memberScreens, shellStates)
    navigation.otherwise('/dashboard/')
  }

  /**
   * The inner call reaches the imported function, not this field.
   */
  appRun = () => void appRun()
}
