/*
 * Registers the web workstation's list of challenge strategies and the item screen below it. The
 * controller's name must be the same in the module and in the screen, as that is what links them.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class ChallengeStrategies extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.challengestrategies'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('ChallengeStrategyItemCtrl', () => import('./ChallengeStrategies/ChallengeStrategyItemCtrl'))
    this.registerList('challenge_strategies', () => import('./ChallengeStrategies/list'))
    this.registerScreen('challenge_strategies.item', {
      templateUrl: 'Templates/workstation/challenge_strategy_item',
      controller: 'ChallengeStrategyItemCtrl',
    })
  }
}
