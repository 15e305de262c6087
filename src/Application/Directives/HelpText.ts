/*
 * Registers the `helpText` directive on the module, drawn from the template `Partials/helptext`.
 */
import { AbstractDirective } from '#framework/components'

export class HelpText extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('helpText', { templateUrl: 'Partials/helptext' })
  }
}
