/*
 * Registers the challenge screens according to where the app runs. The list and the single screens
 * exist everywhere, creating and editing everywhere but on mobile, and the embedded board only for
 * the api. Alongside the screens it ties the change events to the calls whose results they make
 * stale.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { may } from '#app/Utility/may'
import { AbstractController } from '#framework/components'
import { root } from '#framework/root'

/**
 * Challenges, goals and requirements are one record and share one screen. `CommonChallengeCtrl` loads the record
 * and changes who takes part; each screen that uses it names what it loads beside the record. The api pages show
 * the standings alone.
 */
export class Challenges extends AbstractController {
  static moduleName = 'kestrova.controllers.challenges'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.uitabs']
  static apps = ['*']

  override register() {
    // Both events below share these three calls. A change to a challenge also affects the list and
    // the available activity types, which a new activity leaves alone.
    const results = ['Challenges\\ChallengeSingle', 'Challenges\\ChallengeProgressBars', 'Challenges\\ChallengeEarnings'] as const
    this.module()
      .controller('ChallengesCtrl', () => import('./Challenges/ChallengesCtrl'))
      .controller('ChallengeCtrl', () => import('./Challenges/ChallengeCtrl'))
      .run(staleAfter('challengesChanged', 'Challenges\\ChallengeList', 'AddActivity\\AvailableActivityTypes', ...results))
      .run(staleAfter('activitiesChanged', ...results))

    // Mobile and the other builds share these settings and differ in the template; only mobile
    // adds a phone address.
    const list = { controller: 'ChallengesCtrl', cache: false, params: { completed: false } }
    if (Environment.purpose === 'mobile')
      this.registerScreen('app.challenges', { ...list, templateUrl: 'Templates/mychallenges.app', phoneUrl: '/my-challenges/' })
    else this.registerScreen('app.challenges', { ...list, templateUrl: 'Templates/challenges' })

    // `noback` is the text 'false' and not a boolean, as it also forms part of the phone address.
    // A plain truth test would take it for true.
    const single = { templateUrl: 'Templates/challenge', controller: 'ChallengeCtrl', params: { noback: 'false' } }
    this.registerScreen('app.challenge', {
      ...single,
      phoneUrl: '/my-challenges/{challengeIDLong}/{templateIDLong}/{noback}',
      cache: false,
      sticky: true,
    })
    // Goals and requirements reuse the same template and controller, but have no phone address and
    // none of the cache and sticky settings of `app.challenge`.
    this.registerScreen('app.goal', single)
    this.registerScreen('app.requirement', single)
    if (Environment.purpose !== 'mobile') {
      // The creation screen keeps its templates for ten minutes, so a changed challenge has to
      // make them stale sooner.
      this.module()
        .controller('ChallengeCreateCtrl', () => import('./Challenges/ChallengeCreateCtrl'))
        .controller('EditChallengeCtrl', () => import('./Challenges/EditChallengeCtrl'))
        .run(staleAfter('challengesChanged', 'Challenges\\ChallengeTemplates'))

      // Without parameters this screen starts from a template. Running a finished challenge again
      // needs both the challenge's id and `runAgain`.
      this.registerScreen('app.challenges.create', {
        templateUrl: 'Templates/challenge_create',
        controller: 'ChallengeCreateCtrl',
        params: { challengeIDLong: null, runAgain: false },
        sticky: 'each',
        // Any one of the three is enough. While the root data is missing, the last test gives
        // false instead of failing.
        allowed: () =>
          may('actedFor', 'challenge-management') ||
          !!root.ShowKestrovaAdminTools ||
          !!root.RootData?.Individual?.FeatureSet?.AnyoneCanCreateChallenges,
      })
      this.registerScreen('app.challenges.edit', {
        templateUrl: 'Templates/challenge_edit',
        controller: 'EditChallengeCtrl',
        sticky: 'each',
      })
    }
    if (Environment.purpose === 'api') this.registerEmbeddedBoard()
  }

  /**
   * Called for the api alone. The challenge's id is read from the address, and the board is placed
   * in a named view.
   */
  registerEmbeddedBoard() {
    this.module().controller('EmbeddableLeaderboardCtrl', () => import('./Challenges/EmbeddableLeaderboardCtrl'))
    this.registerAvailableRouteState('app.embeddable_challenge_leaderboard', {
      url: '/challenge-leaderboard/:challengeIDLong',
      pageTitle: 'Kestrova - Challenge Leaderboard',
      views: {
        'challenge_leaderboard@app': { templateUrl: 'Templates/embeddable_challenge_leaderboard', controller: 'EmbeddableLeaderboardCtrl' },
      },
    })
  }
}
