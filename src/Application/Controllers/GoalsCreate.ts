/*
 * Registers the two screens for starting a goal, the choice of a template and the choice of its
 * level, each with a controller imported on demand. The run steps tie cached replies to the events
 * after which they are out of date.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class GoalsCreate extends AbstractController {
  static moduleName = 'kestrova.controllers.goals.create'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    // The templates depend on both events, the dashboard's tasks on the first alone.
    this.module()
      .controller('GoalCreateCtrl', () => import('./GoalsCreate/GoalCreateCtrl'))
      .controller('GoalCreateNewCtrl', () => import('./GoalsCreate/GoalCreateNewCtrl'))
      .run(staleAfter('challengesChanged', 'Goals\\GoalTemplates', 'Dashboard\\GetEmpHighPriorityTasks'))
      // An activity may complete a goal, which frees its template.
      .run(staleAfter('activitiesChanged', 'Goals\\GoalTemplates'))
    this.registerScreen('app.goalscreate', { templateUrl: 'Templates/goal_create', controller: 'GoalCreateCtrl' })
    this.registerScreen('app.goalscreatenew', { templateUrl: 'Templates/goal_create_new', controller: 'GoalCreateNewCtrl', cache: false })
  }
}
