/*
 * Registers the health screen for web and mobile, with a controller that is imported by a
 * function.
 */
import { AbstractController } from '#framework/components'

export class MyHealth extends AbstractController {
  static moduleName = 'kestrova.controllers.myhealth'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.uitabs']
  static apps = ['web', 'mobile']

  override register() {
    this.module().controller('MyHealthCtrl', () => import('./MyHealth/MyHealthCtrl'))
    // Null names no tab; doRouting passes 'assessments' to open that one.
    this.registerScreen('app.myhealth', {
      templateUrl: 'Templates/myhealth',
      controller: 'MyHealthCtrl',
      cache: false,
      params: { tab: null },
    })
  }
}
