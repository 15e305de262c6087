/*
 * Registers the mobile screen for a missing position; its view fills menuContent, and its
 * controller is imported by a function, so registering it does not load that code.
 */
import { AbstractController } from '#framework/components'

export class NoLocation extends AbstractController {
  static moduleName = 'kestrova.controllers.nolocation'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['mobile']

  override register() {
    this.module().controller('NoLocationCtrl', () => import('./NoLocation/NoLocationCtrl'))
    this.registerAvailableRouteState('app.nolocation', {
      url: '/nolocation',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/nolocation.app', controller: 'NoLocationCtrl' } },
    })
  }
}
