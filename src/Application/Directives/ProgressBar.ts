/*
 * Registers the `progressBar` directive with its template, `Partials/progressbar`; beyond that it
 * holds just static settings.
 */
import { AbstractDirective } from '#framework/components'

export class ProgressBar extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('progressBar', { templateUrl: 'Partials/progressbar' })
  }
}
