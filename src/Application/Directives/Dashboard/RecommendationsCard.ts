/*
 * Registers the `recommendationsCard` directive and hands `staleAfter` three facts, each paired
 * with the endpoint that the card's list comes from: dismissed recommendations, changed activities
 * and changed surveys.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractDirective } from '#framework/components'

export class Recommendations extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module()
      .directive('recommendationsCard', { templateUrl: 'Partials/dashboard/recommendations_card' })
      .run(staleAfter('recommendationsChanged', 'Dashboard\\GetEmpRecommendations'))
      .run(staleAfter('activitiesChanged', 'Dashboard\\GetEmpRecommendations'))
      .run(staleAfter('surveysChanged', 'Dashboard\\GetEmpRecommendations'))
  }
}
