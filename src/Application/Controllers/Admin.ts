import { AbstractController } from '#framework/components'

export class Admin extends AbstractController {
  static moduleName = 'kestrova.controllers.admin'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.kvcookies', 'kestrova.services.minicache']
  static apps = ['mobile']

  override register() {
    this.module().controller('AdminCtrl', () => import('./Admin/AdminCtrl'))
    this.registerScreen('app.admin', { templateUrl: 'Templates/admin.app', controller: 'AdminCtrl', cache: false })
  }
}
