import { AbstractController } from '#framework/components'

export class RewardSettings extends AbstractController {
  static moduleName = 'kestrova.controllers.rewardsettings'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
