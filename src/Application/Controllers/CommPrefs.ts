/*
 * Registers the screens for communication preferences: the member's own everywhere, the
 * organisation's only outside the mobile app. Controllers are given as import functions, so their
 * code is loaded on demand.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class CommPrefs extends AbstractController {
  static moduleName = 'kestrova.controllers.communicationprefs'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['mobile', 'web']

  override register() {
    this.module().controller('CommPrefsCtrl', () => import('./CommPrefs/CommPrefsCtrl'))
    this.registerScreen('app.communicationprefs', { templateUrl: 'Templates/commprefs', controller: 'CommPrefsCtrl', cache: false })
    if (Environment.purpose === 'mobile') return

    // A second way to the same template and controller, under a URL of its own that takes iid as a
    // query parameter.
    this.registerAvailableRouteState('communicationprefs', {
      url: '/preferences?iid',
      views: { '@': { templateUrl: 'Templates/commprefs', controller: 'CommPrefsCtrl' } },
      pageTitle: 'Kestrova - Communication Preferences',
    })

    // Saving an announcement names announcementsChanged among its changes, which ties the
    // dashboard's announcements to that form.
    this.module()
      .controller('CommOrgPrefsCtrl', () => import('./CommPrefs/CommOrgPrefsCtrl'))
      .run(staleAfter('announcementsChanged', 'Dashboard\\GetAnnouncements'))
    this.registerScreen('app.companysettings.communicationorgprefs', {
      templateUrl: 'Templates/companysettings_commorgprefs',
      controller: 'CommOrgPrefsCtrl',
    })
  }
}
