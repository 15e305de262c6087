import { AbstractController } from '#framework/components'

export class RewardsMall extends AbstractController {
  static moduleName = 'kestrova.controllers.rewardsmall'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
