/*
 * Registers the web app's document review: the list of envelopes and the screen of a single one
 * with its controller. List and controller are imported on demand.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class Docs extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.docs'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('DocEnvelopeCtrl', () => import('./Docs/DocEnvelopeCtrl'))
    this.registerList('docs', () => import('./Docs/list'))
    this.registerScreen('docs.envelope', { templateUrl: 'Templates/workstation/doc_envelope', controller: 'DocEnvelopeCtrl' })
  }
}
