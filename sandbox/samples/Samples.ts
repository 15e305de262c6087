import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'

/** One page with every shared component at work; `?only=calendar` shows one alone. */
export class Samples extends AbstractApp {
  static moduleName = 'kestrova'

  override register() {
    this.module(this.config.moduleName)
      .controller('SamplesCtrl', () => import('./SamplesCtrl'))
      .config(() => {
        const view = { templateUrl: '', template: () => import('./samples.vue'), controller: 'SamplesCtrl' }
        navigation.state('samples', { url: '/sandbox/samples/?only', views: { '@': view } })
        navigation.otherwise('/sandbox/samples/')
      })
  }
}
