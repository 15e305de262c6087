import { AbstractController } from '#framework/components'

export class Discounts extends AbstractController {
  static moduleName = 'kestrova.controllers.discounts'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
