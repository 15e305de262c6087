/*
 * Registers the reward settings screen for web and mobile, with its controller imported on demand.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class RewardSettings extends AbstractController {
  static moduleName = 'kestrova.controllers.rewardsettings'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    // A change of payouts is tied to the dashboard's list of tasks, whose reply it makes stale.
    this.module()
      .controller('RewardSettingsCtrl', () => import('./RewardSettings/RewardSettingsCtrl'))
      .run(staleAfter('payoutsChanged', 'Dashboard\\GetEmpHighPriorityTasks'))
    this.registerScreen('app.rewardsettings', { templateUrl: 'Templates/rewardsettings', controller: 'RewardSettingsCtrl', cache: false })
  }
}
