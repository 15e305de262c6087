import { AbstractController } from '#framework/components'

export class Surveys extends AbstractController {
  static moduleName = 'kestrova.controllers.surveys'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('SurveySingleCtrl', () => import('./Surveys/SurveySingleCtrl'))
      .controller('SurveyCompleteCtrl', () => import('./Surveys/SurveyCompleteCtrl'))

    const start = { templateUrl: 'Templates/survey_single', controller: 'SurveySingleCtrl', cache: false }
    const results = { templateUrl: 'Templates/survey_results', controller: 'SurveyCompleteCtrl', cache: false }
    this.registerScreen('app.surveys', { templateUrl: 'Templates/surveys', params: { completed: false } })
    this.registerScreen('app.survey', start)
    this.registerScreen('app.surveyresults', results)
    this.registerScreen('app.myhealth-survey', { ...start, phoneUrl: '/my-health-survey/:surveyIDLong' })
    this.registerScreen('app.myhealthresults', results)
  }
}
