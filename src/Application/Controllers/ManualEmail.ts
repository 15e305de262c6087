/*
 * Registers the list and the item screen of manual mails for the web app. The screen finds its
 * controller by name, so 'ManualEmailItemCtrl' must read the same in both calls.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class ManualEmail extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.manualemail'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('ManualEmailItemCtrl', () => import('./ManualEmail/ManualEmailItemCtrl'))
    this.registerList('manual_email', () => import('./ManualEmail/list'))
    this.registerScreen('manual_email.item', { templateUrl: 'Templates/workstation/manual_email_item', controller: 'ManualEmailItemCtrl' })
  }
}
