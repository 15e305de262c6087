import { AbstractController } from '#framework/components'

export class Admin extends AbstractController {
  static moduleName = 'kestrova.controllers.admin'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
