import { AbstractController } from '#framework/components'

export class Requirements extends AbstractController {
  static moduleName = 'kestrova.controllers.requirements'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
