import { AbstractController } from '#framework/components'

export class Benefit extends AbstractController {
  static moduleName = 'kestrova.controllers.benefit'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
