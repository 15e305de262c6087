/*
 * Registers the goals screen for web and mobile with its controller behind a dynamic import; both
 * screen parameters start out false.
 */
import { AbstractController } from '#framework/components'

export class Goals extends AbstractController {
  static moduleName = 'kestrova.controllers.goals'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().controller('GoalsCtrl', () => import('./Goals/GoalsCtrl'))
    this.registerScreen('app.goals', {
      templateUrl: 'Templates/goals',
      controller: 'GoalsCtrl',
      params: { completed: false, goalListRefreshRequired: false },
    })
  }
}
