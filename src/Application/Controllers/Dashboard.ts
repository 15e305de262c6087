import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

/**
 * A card is an element whose controller calls `loadCard` with one `asking` for each of its ready events. The
 * console places the cards in columns once all have reported; the phone shows each once those above it have, or 3
 * s after they have asked, and gives the first card a head start on those with much code. A card loads again on
 * the facts it names, and after a failure when it is next shown.
 */
export class Dashboard extends AbstractController {
  static moduleName = 'kestrova.controllers.dashboard'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    this.module()
      .controller('DashboardCtrl', () => import('./Dashboard/DashboardCtrl'))
      .run(staleAfter('activitiesChanged', 'Dashboard\\GetEmpNotifications'))
    // The phone's dashboard belongs to its start gate.
    if (Environment.purpose === 'web')
      this.registerScreen('app.dashboard', { templateUrl: 'Templates/dashboard', controller: 'DashboardCtrl', sticky: true })
  }
}
