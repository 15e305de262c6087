import { AbstractController } from '#framework/components'

/** The phone's state of the screen stands in its app class. */
export class CommPrefs extends AbstractController {
  static moduleName = 'kestrova.controllers.communicationprefs'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['mobile', 'web']

  override register() {
    this.module(this.config.moduleName, this.config.requires).controller('CommPrefsCtrl', () => import('./CommPrefs/CommPrefsCtrl'))
    if (Environment.purpose === 'mobile') return

    this.registerScreen('app.communicationprefs', { templateUrl: 'Templates/commprefs', controller: 'CommPrefsCtrl' })
    this.registerAvailableRouteState('communicationprefs', {
      url: '/preferences?iid',
      views: { '@': { templateUrl: 'Templates/commprefs', controller: 'CommPrefsCtrl' } },
      pageTitle: 'Kestrova - Communication Preferences',
    })
  }
}
