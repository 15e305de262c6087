/*
 * Registers the surveyPage directive, which here is a template alone; no controller is set.
 */
import { AbstractDirective } from '#framework/components'

export class SurveyPage extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('surveyPage', { templateUrl: 'Partials/survey_page' })
  }
}
