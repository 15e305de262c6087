import { AbstractController } from '#framework/components'

export class CommPrefs extends AbstractController {
  static moduleName = 'kestrova.controllers.communicationprefs'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
