/*
 * Registers the `approvalsCard` directive with its dashboard template, and lists the web as its
 * one app.
 */
import { AbstractDirective } from '#framework/components'

export class ApprovalsCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module().directive('approvalsCard', {
      templateUrl: 'Partials/dashboard/approvals_card',
    })
  }
}
