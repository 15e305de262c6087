/*
 * Registers the help screen with its controller, whose code is imported separately.
 */
import { AbstractController } from '#framework/components'

export class Help extends AbstractController {
  static moduleName = 'kestrova.controllers.support'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module().controller('SupportCtrl', () => import('./Support/SupportCtrl'))
    this.registerScreen('app.help', { templateUrl: 'Templates/support', controller: 'SupportCtrl' })
  }
}
