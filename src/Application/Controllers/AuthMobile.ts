/*
 * Makes the sign-in box's controller known to the mobile app and puts three legal screens on it.
 */
import { AbstractController } from '#framework/components'
import { bundled } from '#framework/modules'
import { AuthBoxCtrl } from './AuthMobile/AuthBoxCtrl'

export class AuthMobile extends AbstractController {
  static moduleName = 'kestrova.controllers.auth'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.mobileux']
  static apps = ['mobile']

  override register() {
    this.module().controller('AuthBoxCtrl', bundled(AuthBoxCtrl))

    // These screens share the controller because the box it builds fetches the brand, and with it
    // the addresses of the brand's documents.
    this.registerScreen('app.privacypolicy', { templateUrl: 'Templates/publicapp/privacy_policy', controller: 'AuthBoxCtrl' })
    this.registerScreen('app.termsofservice', { templateUrl: 'Templates/publicapp/tos', controller: 'AuthBoxCtrl' })
    this.registerScreen('app.admintermsofservice', { templateUrl: 'Templates/publicapp/admintos', controller: 'AuthBoxCtrl' })
  }
}
