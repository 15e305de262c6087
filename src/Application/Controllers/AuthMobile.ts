import { AbstractController } from '#framework/components'
import { bundled } from '#framework/modules'
import { AuthBoxCtrl } from './AuthMobile/AuthBoxCtrl'

export class AuthMobile extends AbstractController {
  static moduleName = 'kestrova.controllers.auth'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.mobileux']
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires).controller('AuthBoxCtrl', bundled(AuthBoxCtrl))

    this.registerAvailableRouteState('app.privacypolicy', {
      url: '/privacy-policy',
      views: { menuContent: { templateUrl: 'Templates/publicapp/privacy_policy', controller: 'AuthBoxCtrl' } },
    })
    this.registerAvailableRouteState('app.termsofservice', {
      url: '/terms-of-service',
      views: { menuContent: { templateUrl: 'Templates/publicapp/tos', controller: 'AuthBoxCtrl' } },
    })
    this.registerAvailableRouteState('app.admintermsofservice', {
      url: '/admin-terms-of-service',
      views: { menuContent: { templateUrl: 'Templates/publicapp/admintos', controller: 'AuthBoxCtrl' } },
    })
  }
}
