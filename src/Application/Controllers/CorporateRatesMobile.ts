import { AbstractController } from '#framework/components'

export class CorporateRatesMobile extends AbstractController {
  static moduleName = 'kestrova.controllers.corporaterates'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
