/*
 * Registers the screen for an organisation's set-up as app.implementation, with its controller
 * behind a dynamic import that runs only when the controller is asked for.
 */
import { AbstractController } from '#framework/components'

export class Implementation extends AbstractController {
  static moduleName = 'kestrova.controllers.implementation'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('ImplementationCtrl', () => import('./Implementation/ImplementationCtrl'))
    this.registerScreen('app.implementation', { templateUrl: 'Templates/implementation', controller: 'ImplementationCtrl' })
  }
}
