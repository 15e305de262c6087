import { AbstractController } from '#framework/components'

export class AddBiometric extends AbstractController {
  static moduleName = 'kestrova.controllers.addbiometric'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module()
      .controller('AddBiometricCtrl', () => import('./AddBiometric/AddBiometricCtrl'))
      .controller('AddBiometricUploadCtrl', () => import('./AddBiometric/AddBiometricUploadCtrl'))
      .controller('AddBiometricSelfReportCtrl', () => import('./AddBiometric/AddBiometricSelfReportCtrl'))

    this.registerScreen('app.addbiometric', { templateUrl: 'Templates/addbiometric', controller: 'AddBiometricCtrl', cache: false })
    this.registerScreen('app.addbiometricselfreport', {
      templateUrl: 'Templates/addbiometric_selfreport',
      controller: 'AddBiometricSelfReportCtrl',
      cache: false,
    })
    this.registerScreen('app.addbiometricupload', {
      templateUrl: 'Templates/addbiometric_upload',
      controller: 'AddBiometricUploadCtrl',
      cache: false,
    })
  }
}
