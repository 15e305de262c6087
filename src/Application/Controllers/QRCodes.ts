/*
 * Registers the list and the item screen for QR codes in the web app. The `controller` name of the
 * screen must match the one registered with the module.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class QRCodes extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.qrcodes'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('QRCodeItemCtrl', () => import('./QRCodes/QRCodeItemCtrl'))
    this.registerList('qr_codes', () => import('./QRCodes/list'))
    this.registerScreen('qr_codes.item', { templateUrl: 'Templates/workstation/qr_code_item', controller: 'QRCodeItemCtrl' })
  }
}
