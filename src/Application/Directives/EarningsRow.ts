/*
 * Registers the `earningsRow` directive on the module, drawn from the template
 * `Partials/earnings_row`, with no code of its own.
 */
import { AbstractDirective } from '#framework/components'

export class EarningsRow extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('earningsRow', { templateUrl: 'Partials/earnings_row' })
  }
}
