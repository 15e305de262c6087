/*
 * Registers the `helpCard` directive with its dashboard template, for web and mobile.
 */
import { AbstractDirective } from '#framework/components'

export class HelpCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().directive('helpCard', { templateUrl: 'Partials/dashboard/help_card' })
  }
}
