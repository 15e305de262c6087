/*
 * Registers the `challengeParticipants` directive with its template, except where
 * `Environment.purpose` is `mobile`, although `apps` holds `'*'`.
 */
import { AbstractDirective } from '#framework/components'

export class ChallengeParticipants extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    const module = this.module()
    if (Environment.purpose !== 'mobile') module.directive('challengeParticipants', { templateUrl: 'Partials/challenge-edit/participants' })
  }
}
