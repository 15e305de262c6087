import { AbstractController } from '#framework/components'

export class NoLocation extends AbstractController {
  static moduleName = 'kestrova.controllers.nolocation'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
