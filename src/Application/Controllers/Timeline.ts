import { AbstractController } from '#framework/components'

export class Timeline extends AbstractController {
  static moduleName = 'kestrova.controllers.timeline'
  static requires = ['kestrova.controllers', 'kestrova.services.uitabs', 'kestrova.services']
  static apps = ['web', 'api', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('TimelineCtrl', () => import('./Timeline/TimelineCtrl'))
      .controller('ActivityTimelineCtrl', () => import('./Timeline/ActivityTimelineCtrl'))
    const params = { tab: { value: null, squash: true }, accordion: { value: null, squash: true } }
    const pageTitle = 'Kestrova - Timeline'
    if (Environment.purpose === 'mobile') {
      this.registerAvailableRouteState('app.timeline', {
        url: '/timeline/:tab/:accordion',
        cache: false,
        pageTitle,
        params,
        views: { menuContent: { templateUrl: 'Templates/timeline.app', controller: 'TimelineCtrl' } },
      })
    } else {
      this.registerAvailableRouteState('app.timeline', {
        url: '/timeline/:tab',
        pageTitle,
        params,
        views: { timeline: { templateUrl: 'Templates/timeline', controller: 'TimelineCtrl' } },
      })
    }
  }
}
