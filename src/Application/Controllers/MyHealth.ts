import { AbstractController } from '#framework/components'

export class MyHealth extends AbstractController {
  static moduleName = 'kestrova.controllers.myhealth'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
