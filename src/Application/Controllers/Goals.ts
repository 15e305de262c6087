import { AbstractController } from '#framework/components'

export class Goals extends AbstractController {
  static moduleName = 'kestrova.controllers.goals'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
