/*
 * Registers the directive `surveysReports` with its template, and gives it nothing but that
 * template.
 */
import { AbstractDirective } from '#framework/components'

export class SurveysReports extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module().directive('surveysReports', {
      templateUrl: 'Templates/surveys_assessments_reports',
    })
  }
}
