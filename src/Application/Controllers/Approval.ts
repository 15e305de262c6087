import { AbstractController } from '#framework/components'

export class Approval extends AbstractController {
  static moduleName = 'kestrova.controllers.approval'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('ApprovalCtrl', () => import('./Approval/ApprovalCtrl'))
    this.registerScreen('app.approval', { templateUrl: 'Templates/approval', controller: 'ApprovalCtrl' })
  }
}
