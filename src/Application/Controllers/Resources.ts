/*
 * Registers the members' page of resources and, on the web, the screen where they are edited. Both
 * controllers are imported on demand.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Resources extends AbstractController {
  static moduleName = 'kestrova.controllers.resources'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module().controller('ResourcesCtrl', () => import('./Resources/ResourcesCtrl'))
    this.registerScreen('app.resources', { templateUrl: 'Templates/resources', controller: 'ResourcesCtrl', sticky: true })
    // What follows is for the web alone: the editor, and the tie between `resourcesChanged` and
    // the list that `ResourcesCtrl` caches for 600 seconds.
    if (Environment.purpose !== 'web') return
    this.module()
      .controller('ResourcesEditCtrl', () => import('./Resources/ResourcesEditCtrl'))
      .run(staleAfter('resourcesChanged', 'Resources\\GetResources'))
    this.registerScreen('app.companysettings.products.resources', {
      templateUrl: 'Templates/companysettings_resources',
      controller: 'ResourcesEditCtrl',
    })
  }
}
