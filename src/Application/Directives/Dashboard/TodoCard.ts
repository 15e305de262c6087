import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractDirective } from '#framework/components'

export class TodoCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module()
      .directive('todoCard', { templateUrl: 'Partials/dashboard/todo_card' })
      .run(staleAfter('activitiesChanged', 'Dashboard\\GetEmpHighPriorityTasks'))
  }
}
