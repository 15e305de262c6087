/*
 * Registers the search for individuals as a list alone, with no screen for a single person.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class IndividualSearch extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.individualsearch'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.registerList('individual_search', () => import('./IndividualSearch/list'))
  }
}
