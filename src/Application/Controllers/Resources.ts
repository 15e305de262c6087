import { AbstractController } from '#framework/components'

export class Resources extends AbstractController {
  static moduleName = 'kestrova.controllers.resources'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('ResourcesCtrl', () => import('./Resources/ResourcesCtrl'))
    this.registerScreen('app.resources', { templateUrl: 'Templates/resources', controller: 'ResourcesCtrl', sticky: true })
  }
}
