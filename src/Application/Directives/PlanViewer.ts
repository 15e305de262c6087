/*
 * Registers the `planviewer` directive with its template under the app pattern `*`. It also
 * declares the event `plansChanged`, which carries no data, and hands it to `staleAfter` with the
 * names of three calls.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractDirective } from '#framework/components'

declare module '#framework/events' {
  interface Events {
    /** A plan or a plan template was saved or removed. */
    plansChanged: []
  }
}

export class PlanViewer extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module()
      .directive('planviewer', { templateUrl: 'Partials/planviewer' })
      .run(staleAfter('plansChanged', 'MyBenefits\\BenefitDetails', 'MyBenefits\\EarningsDetails', 'AddActivity\\AvailableActivityTypes'))
  }
}
