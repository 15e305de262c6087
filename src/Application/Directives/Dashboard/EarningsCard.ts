/*
 * Registers the `earningsCard` directive with its dashboard template, under the wildcard for apps.
 */
import { AbstractDirective } from '#framework/components'

export class EarningsCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('earningsCard', { templateUrl: 'Partials/dashboard/earnings_card' })
  }
}
