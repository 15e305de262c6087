import { AbstractController } from '#framework/components'

export class Dashboard extends AbstractController {
  static moduleName = 'kestrova.controllers.dashboard'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('DashboardCtrl', () => import('./Dashboard/DashboardCtrl'))
    // The phone's dashboard belongs to its start gate.
    if (Environment.purpose !== 'web') return
    this.registerAvailableRouteState('app.dashboard', {
      url: '/dashboard',
      sticky: true,
      pageTitle: 'Kestrova - Dashboard',
      views: { dashboard: { templateUrl: 'Templates/dashboard', controller: 'DashboardCtrl' } },
    })
  }
}
