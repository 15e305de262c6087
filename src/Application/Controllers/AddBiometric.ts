import { AbstractController } from '#framework/components'

export class AddBiometric extends AbstractController {
  static moduleName = 'kestrova.controllers.addbiometric'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
    this.registerAvailableRouteState('app.addbiometric', {
      url: '/add-biometric',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addbiometric' } },
    })
  }
}
