import { AbstractController } from '#framework/components'

export class AppsDevices extends AbstractController {
  static moduleName = 'kestrova.controllers.appsdevices'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
    this.registerAvailableRouteState('app.devices', {
      url: '/devices/{activitytypeid}/{startconnect}',
      views: { menuContent: { templateUrl: 'Templates/addactivity_device.app' } },
    })
  }
}
