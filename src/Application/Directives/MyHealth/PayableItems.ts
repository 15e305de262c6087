/*
 * Registers the `payableitems` directive on the module, drawn from the template
 * `Partials/myhealth_payable`.
 */
import { AbstractDirective } from '#framework/components'

export class PayableItems extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('payableitems', { templateUrl: 'Partials/myhealth_payable' })
  }
}
