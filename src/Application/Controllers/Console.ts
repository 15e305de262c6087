/*
 * Registers the frames app and workstation, both with MenuCtrl, and below them the entry routes
 * and the parent screens of several areas. The entry routes show a waiting template while
 * RouteCtrl leads on. Child names begin with the parent's name, so renaming a parent means
 * renaming its children, including those registered by other modules.
 */
import { AbstractController } from '#framework/components'

/** The frame of the console, of the staff's workstation and of embedded pages. */
export class Console extends AbstractController {
  static moduleName = 'kestrova.controllers'
  static requires = ['kestrova.services']
  static apps = ['web', 'api']

  override register() {
    this.module()
      .controller('MenuCtrl', () => import('./Console/MenuCtrl'))
      .controller('RouteCtrl', () => import('./Console/RouteCtrl'))

    this.registerAvailableRouteState('app', { url: '', abstract: true, templateUrl: 'Templates/webapp', controller: 'MenuCtrl' })
    // For any other purpose, registration ends with the app frame above.
    if (Environment.purpose !== 'web') return

    this.registerAvailableRouteState('app.route', {
      url: '/route?firsttime',
      views: { '@app': { templateUrl: 'Partials/kit/waiting', controller: 'RouteCtrl' } },
    })
    this.registerScreen('app.inactive', { templateUrl: 'Templates/inactive' })
    this.registerScreen('app.companysettings', { templateUrl: 'Templates/companysettings' })
    this.registerScreen('app.partnersettings', { templateUrl: 'Templates/partnersettings' })
    this.registerScreen('app.reports', { templateUrl: 'Templates/reports' })

    this.registerAvailableRouteState('workstation', {
      url: '/workstation',
      abstract: true,
      templateUrl: 'Templates/webapp',
      controller: 'MenuCtrl',
    })
    // The empty url adds nothing to the abstract parent's, so this route answers at /workstation
    // itself.
    this.registerAvailableRouteState('workstation.route', {
      url: '',
      views: { '@workstation': { templateUrl: 'Partials/kit/waiting', controller: 'RouteCtrl' } },
    })
  }
}
