/*
 * Registers the surveyChart directive, which here consists of a template and has no logic.
 */
import { AbstractDirective } from '#framework/components'

export class Chart extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('surveyChart', { templateUrl: 'Partials/survey/chart' })
  }
}
