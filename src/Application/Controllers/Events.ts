import { AbstractController } from '#framework/components'

export class Events extends AbstractController {
  static moduleName = 'kestrova.controllers.events'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
