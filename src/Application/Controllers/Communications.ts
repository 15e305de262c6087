/*
 * Registers the communications controller with its module and ties it to the screen
 * `app.marketing`; the dynamic import defers loading the controller's code until it is asked for.
 */
import { AbstractController } from '#framework/components'

export class Communications extends AbstractController {
  static moduleName = 'kestrova.controllers.communications'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('CommunicationsCtrl', () => import('./Communications/CommunicationsCtrl'))
    this.registerScreen('app.marketing', { templateUrl: 'Templates/communications', controller: 'CommunicationsCtrl' })
  }
}
