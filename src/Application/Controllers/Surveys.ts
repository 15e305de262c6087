/*
 * Registers the screens for taking surveys and seeing results, and on the web also those for
 * creating and editing them. Surveys and health surveys share their definitions, so a change to
 * one of the objects below reaches the screens of both.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Surveys extends AbstractController {
  static moduleName = 'kestrova.controllers.surveys'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    const module = this.module()
      .controller('SurveySingleCtrl', () => import('./Surveys/SurveySingleCtrl'))
      .controller('SurveyCompleteCtrl', () => import('./Surveys/SurveyCompleteCtrl'))

    const start = { templateUrl: 'Templates/survey_single', controller: 'SurveySingleCtrl', cache: false }
    const results = { templateUrl: 'Templates/survey_results', controller: 'SurveyCompleteCtrl', cache: false }
    this.registerScreen('app.surveys', { templateUrl: 'Templates/surveys', params: { completed: false }, sticky: true })
    this.registerScreen('app.survey', start)
    this.registerScreen('app.surveyresults', results)
    // The copy adds a phone URL for this route alone and leaves `start` as `app.survey` uses it.
    this.registerScreen('app.myhealth-survey', { ...start, phoneUrl: '/my-health-survey/:surveyIDLong' })
    this.registerScreen('app.myhealthresults', results)

    // The module is registered for mobile too, so this condition is what confines the editor to
    // the web.
    if (Environment.purpose === 'web') {
      module
        .controller('EditSurveyCtrl', () => import('./Surveys/EditSurveyCtrl'))
        .controller('SurveyCreateCtrl', () => import('./Surveys/SurveyCreateCtrl'))
        .directive('editSurvey', { templateUrl: 'Partials/survey-editor/edit-survey' })
        .run(staleAfter('surveysChanged', 'Surveys\\SurveyTemplates'))
      // With null as defaults, the create screens also open without a survey or an ID.
      const params = { survey: null, surveyIDLong: null }
      // `as const` keeps `'each'` a literal type; in a plain variable it would widen to string.
      const create = { templateUrl: 'Templates/survey_create', controller: 'SurveyCreateCtrl', params, sticky: 'each' } as const
      const edit = { templateUrl: 'Templates/survey_edit', controller: 'EditSurveyCtrl', sticky: 'each' } as const
      this.registerScreen('app.surveys.create', create)
      this.registerScreen('app.surveys.edit', edit)
      this.registerScreen('app.myhealth.create', create)
      this.registerScreen('app.myhealth.edit', edit)
      // Names only a template, so neither of the controllers above is attached here.
      this.registerScreen('workstation.surveys.edit', { templateUrl: 'Templates/workstation/survey_edit', sticky: 'each' })
    }
  }
}
