import { AbstractController } from '#framework/components'

export class Surveys extends AbstractController {
  static moduleName = 'kestrova.controllers.surveys'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
