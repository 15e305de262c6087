/*
 * Registers the requirements screen for web and mobile; its controller is imported on demand.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Requirements extends AbstractController {
  static moduleName = 'kestrova.controllers.requirements'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    // `RequirementsCtrl` caches this endpoint's reply for 60 seconds, so a change of activities is
    // tied to it here.
    this.module()
      .controller('RequirementsCtrl', () => import('./Requirements/RequirementsCtrl'))
      .run(staleAfter('activitiesChanged', 'Requirements\\RequirementList'))
    const params = { completed: false, requirementListRefreshRequired: false }
    this.registerScreen('app.requirements', { templateUrl: 'Templates/requirements', controller: 'RequirementsCtrl', params })
  }
}
