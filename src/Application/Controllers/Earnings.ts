import { AbstractController } from '#framework/components'

export class Earnings extends AbstractController {
  static moduleName = 'kestrova.controllers.earnings'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
