import { AbstractController } from '#framework/components'

export class GoalsCreate extends AbstractController {
  static moduleName = 'kestrova.controllers.goals.create'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
