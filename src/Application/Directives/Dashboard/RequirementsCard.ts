/*
 * Registers the `requirementsCard` directive with its dashboard template, for the web and the
 * mobile app.
 */
import { AbstractDirective } from '#framework/components'

export class Requirements extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().directive('requirementsCard', {
      templateUrl: 'Partials/dashboard/requirements_card',
    })
  }
}
