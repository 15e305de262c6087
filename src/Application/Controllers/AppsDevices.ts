import { AbstractController } from '#framework/components'

export class AppsDevices extends AbstractController {
  static moduleName = 'kestrova.controllers.appsdevices'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.appsdevices']
  static apps = ['*']

  override register() {
    const module = this.module()
      .controller('DeviceConnectCtrl', () => import('./AppsDevices/DeviceConnectCtrl'))
      .controller('AddActivityDeviceCtrl', () => import('./AppsDevices/AddActivityDeviceCtrl'))
      .controller('DeviceConnectConfirmationCtrl', () => import('./AppsDevices/DeviceConnectConfirmationCtrl'))
      .controller('RequestNewDeviceCtrl', () => import('./AppsDevices/RequestNewDeviceCtrl'))
    if (Environment.purpose !== 'mobile') module.directive('appDownload', { templateUrl: 'Partials/devices/app-download' })

    this.registerScreen('app.devices', {
      templateUrl: 'Templates/addactivitydevice',
      controller: 'AddActivityDeviceCtrl',
      phoneUrl: '/devices/{activitytypeid}/{startconnect}',
      cache: false,
    })
    this.registerScreen('app.deviceconnect', { templateUrl: 'Templates/deviceconnect', controller: 'DeviceConnectCtrl', cache: false })
    this.registerScreen('app.deviceconnectconfirmation', {
      templateUrl: 'Templates/deviceconnectconfirmation',
      controller: 'DeviceConnectConfirmationCtrl',
      cache: false,
    })
    this.registerScreen('app.requestnewdevice', {
      templateUrl: 'Templates/requestnewdevice',
      controller: 'RequestNewDeviceCtrl',
      cache: false,
    })
  }
}
