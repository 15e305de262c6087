import { AbstractController } from '#framework/components'

export class Challenges extends AbstractController {
  static moduleName = 'kestrova.controllers.challenges'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
