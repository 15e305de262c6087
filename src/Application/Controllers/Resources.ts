import { AbstractController } from '#framework/components'

export class Resources extends AbstractController {
  static moduleName = 'kestrova.controllers.resources'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('ResourcesCtrl', () => import('./Resources/ResourcesCtrl'))
    this.registerAvailableRouteState('app.resources', {
      url: '/resources',
      sticky: true,
      views: { resources: { templateUrl: 'Templates/resources', controller: 'ResourcesCtrl' } },
      pageTitle: 'Kestrova - Resources',
    })
  }
}
