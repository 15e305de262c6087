/*
 * Registers the timeline's controllers as functions that import their code when called, and ties
 * the order and activity endpoints to ordersChanged and activitiesChanged through staleAfter. It
 * then registers the one screen app.timeline, whose template and options depend on the platform.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Timeline extends AbstractController {
  static moduleName = 'kestrova.controllers.timeline'
  static requires = ['kestrova.controllers', 'kestrova.services.uitabs', 'kestrova.services']
  static apps = ['*']

  override register() {
    this.module()
      .controller('TimelineCtrl', () => import('./Timeline/TimelineCtrl'))
      .controller('MerchTimelineCtrl', () => import('./Timeline/MerchTimelineCtrl'))
      .controller('ActivityTimelineCtrl', () => import('./Timeline/ActivityTimelineCtrl'))
      .run(staleAfter('ordersChanged', 'MerchMall\\GetMerchOrderHistory'))
      .run(staleAfter('activitiesChanged', 'Timeline\\GetEmpActivityHistoryAll', 'Timeline\\GetEmpActivityHistoryDetails'))
    // Both forms of the screen take these: TimelineCtrl reads tab, though not on mobile, and
    // ActivityTimelineCtrl reads accordion as the ID of an activity to open.
    const params = { tab: { value: null, squash: true }, accordion: { value: null, squash: true } }
    if (Environment.purpose === 'mobile') {
      this.registerScreen('app.timeline', {
        templateUrl: 'Templates/timeline.app',
        controller: 'TimelineCtrl',
        phoneUrl: '/timeline/:tab/:accordion',
        cache: false,
        params,
      })
    } else {
      // Their tabs have showOnMobile set to false in TimelineCtrl, so the mobile branch does
      // without these two controllers.
      this.module()
        .controller('DeviceDataTimelineCtrl', () => import('./Timeline/DeviceDataTimelineCtrl'))
        .controller('WorkloadDataTimelineCtrl', () => import('./Timeline/WorkloadDataTimelineCtrl'))
      this.registerScreen('app.timeline', { templateUrl: 'Templates/timeline', controller: 'TimelineCtrl', followsMember: true, params })
    }
  }
}
