import { AbstractController } from '#framework/components'

export class Account extends AbstractController {
  static moduleName = 'kestrova.controllers.account'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'api', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires).controller('AccountCtrl', () => import('./Account/AccountCtrl'))

    const view = { templateUrl: 'Templates/account', controller: 'AccountCtrl' }
    if (Environment.purpose === 'mobile') {
      this.registerAvailableRouteState('app.account', { url: '/my-account', cache: false, views: { menuContent: view } })
    }
    if (Environment.purpose === 'web') {
      this.registerAvailableRouteState('app.account', { url: '/my-account', views: { 'account@app': view }, pageTitle: 'Kestrova - My Account' })
    }
  }
}
