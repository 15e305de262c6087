import { AbstractDirective } from '#framework/components'

export class ChallengeParticipants extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
