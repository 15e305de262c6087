import { AbstractController } from '#framework/components'

export class Learn extends AbstractController {
  static moduleName = 'kestrova.controllers.learn'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
