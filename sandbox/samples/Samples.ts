import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'

/** One page with every shared component at work; `?only=calendar` shows one alone. */
export class Samples extends AbstractApp {
  static moduleName = 'kestrova'
  static requires = ['kestrova.services', 'kestrova.services.unifyapi', 'kestrova.services.uitabs', 'kestrova.services.grid', 'kestrova.services.cellrenderers']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .controller('SamplesCtrl', () => import('./SamplesCtrl'))
      .config(() => {
        const view = { templateUrl: '', template: () => import('./samples.vue'), controller: 'SamplesCtrl' }
        navigation.state('samples', { url: '/sandbox/samples/?only', views: { '@': view } })
        navigation.otherwise('/sandbox/samples/')
      })
  }
}
