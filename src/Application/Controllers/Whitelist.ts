/*
 * Registers two lists, each with the screen that opens one of its items: the places, and the
 * check-ins under review. Controllers and lists are handed over as functions that import their
 * module, so none of that code loads before such a function is called.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

/** The places where members check in, and the review of check-ins elsewhere. */
export class Whitelist extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.whitelist'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('WhitelistItemCtrl', () => import('./Whitelist/WhitelistItemCtrl'))
      .controller('ManualActivityCtrl', () => import('./Whitelist/ManualActivityCtrl'))
    this.registerList('whitelist', () => import('./Whitelist/list'))
    // The list and `openItem` refer to this screen by the same name.
    this.registerScreen('whitelist.item', { templateUrl: 'Templates/workstation/whitelist_item', controller: 'WhitelistItemCtrl' })
    this.registerList('manual_activities', () => import('./Whitelist/queue'))
    this.registerScreen('manual_activities.activity', {
      templateUrl: 'Templates/workstation/manual_activity',
      controller: 'ManualActivityCtrl',
    })
  }
}
