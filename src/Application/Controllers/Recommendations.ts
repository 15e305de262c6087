/*
 * Registers the list and the item screen for recommendations in the web app. Controller and list
 * are imported by functions, so their code loads when those are called, not at registration.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class Recommendations extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.recommendations'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('RecommendationItemCtrl', () => import('./Recommendations/RecommendationItemCtrl'))
    this.registerList('recommendations', () => import('./Recommendations/list'))
    this.registerScreen('recommendations.item', {
      templateUrl: 'Templates/workstation/recommendation_item',
      controller: 'RecommendationItemCtrl',
    })
  }
}
