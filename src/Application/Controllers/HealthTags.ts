/*
 * Registers the list of health tags and the screen for a single tag. Controller and list sit
 * behind dynamic imports, so their code loads only once it is asked for.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class HealthTags extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.healthtags'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('HealthTagItemCtrl', () => import('./HealthTags/HealthTagItemCtrl'))
    this.registerList('health_tags', () => import('./HealthTags/list'))
    this.registerScreen('health_tags.item', { templateUrl: 'Templates/workstation/health_tag_item', controller: 'HealthTagItemCtrl' })
  }
}
