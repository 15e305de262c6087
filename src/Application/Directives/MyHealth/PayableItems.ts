import { AbstractDirective } from '#framework/components'

export class PayableItems extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('payableitems', { templateUrl: 'Partials/myhealth_payable' })
  }
}
