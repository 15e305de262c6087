import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractDirective } from '#framework/components'

declare module '#framework/events' {
  interface Events {
    /** A survey was answered, saved or deleted. */
    surveysChanged: []
  }
}

/**
 * A survey's run is its answers and the page in view: ticks, messages and a blocked "Next" are worked out from
 * them, and only that page is drawn. `Partials/survey/question.vue` is the input for surveys and attestations
 * alike. What an answer means, and the parser of the rules that hide pages, stand in the contract, so that the
 * server checks by the same ones.
 */
export class Survey extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module()
      .directive('survey', { templateUrl: 'Templates/directives/survey' })
      .directive('surveyCompact', { templateUrl: 'Templates/directives/survey_compact' })
      .run(staleAfter('surveysChanged', 'Surveys\\SurveyList', 'Dashboard\\GetEmpHighPriorityTasks'))
  }
}
