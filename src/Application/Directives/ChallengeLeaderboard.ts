/*
 * Registers the `challengeLeaderboard` directive with its template on the `kestrova.services`
 * module, with `'*'` as its apps.
 */
import { AbstractDirective } from '#framework/components'

export class ChallengeLeaderboard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('challengeLeaderboard', {
      templateUrl: 'Partials/challenge/leaderboard',
    })
  }
}
