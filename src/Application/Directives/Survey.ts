import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractDirective } from '#framework/components'

declare module '#framework/events' {
  interface Events {
    /** A survey was answered, saved or deleted. */
    surveysChanged: []
  }
}

export class Survey extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .directive('survey', { templateUrl: 'Templates/directives/survey' })
      .directive('surveyCompact', { templateUrl: 'Templates/directives/survey_compact' })
      .run(staleAfter('surveysChanged', 'Surveys\\SurveyList', 'Dashboard\\GetEmpHighPriorityTasks'))
  }
}
