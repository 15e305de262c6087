import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Dashboard extends AbstractController {
  static moduleName = 'kestrova.controllers.dashboard'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('DashboardCtrl', () => import('./Dashboard/DashboardCtrl'))
      .run(staleAfter('activitiesChanged', 'Dashboard\\GetEmpNotifications'))
    // The phone's dashboard belongs to its start gate.
    if (Environment.purpose === 'web')
      this.registerScreen('app.dashboard', { templateUrl: 'Templates/dashboard', controller: 'DashboardCtrl', sticky: true })
  }
}
