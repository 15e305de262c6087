/*
 * Registers the web's sign-in controllers, route states and screens. Each controller is loaded by
 * a dynamic import, so its code is fetched when it is first needed. The two login states carry the
 * query that the sign-in code reads back through stateParams.
 */
import { AbstractController } from '#framework/components'

/** The web's way in: the same steps as on the phone, on pages of their own. */
export class AuthWeb extends AbstractController {
  static moduleName = 'kestrova.controllers.auth'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('AuthBoxCtrl', () => import('./AuthWeb/AuthBoxCtrl'))
      .controller('CustomLoginCtrl', () => import('./AuthWeb/CustomLoginCtrl'))
      .controller('DocumentsCtrl', () => import('./AuthWeb/DocumentsCtrl'))
      .controller('MemberVerificationCtrl', () => import('./AuthWeb/MemberVerificationCtrl'))
      .controller('ConfirmationCtrl', () => import('./AuthWeb/ConfirmationCtrl'))

    // `popped` is set by openApp in web.ts when it loads this page again after trying the phone
    // app; with it set, no further reload is scheduled.
    this.registerAvailableRouteState('login', {
      url: '/login?return&from&reset&email&popped',
      views: { '@': { templateUrl: 'Templates/publicapp/login', controller: 'AuthBoxCtrl' } },
      secret: ['reset', 'email'],
      pageTitle: 'Kestrova - Login',
    })
    // The slug picks the user group. When the server's reply has no orgName, CustomLoginCtrl
    // replaces this page with /login and passes on the rest of the query.
    this.registerAvailableRouteState('customlogin', {
      url: '/login/:slug?return&from&reset&email',
      views: { '@': { templateUrl: 'Templates/publicapp/customlogin', controller: 'CustomLoginCtrl' } },
      secret: ['reset', 'email'],
      pageTitle: 'Kestrova - Login',
    })
    this.registerAvailableRouteState('memberverification', {
      url: '/member-verification',
      views: { '@': { templateUrl: 'Templates/publicapp/member_verification', controller: 'MemberVerificationCtrl' } },
      pageTitle: 'Kestrova - Member Verification',
    })
    this.registerScreen('app.needsconfirmation', { templateUrl: 'Templates/publicapp/needs_confirmation', controller: 'ConfirmationCtrl' })
    // One controller serves these three, because DocumentsCtrl builds its return address from the
    // current screen's name and parameters.
    this.registerScreen('app.privacypolicy', { templateUrl: 'Templates/publicapp/privacy_policy', controller: 'DocumentsCtrl' })
    this.registerScreen('app.termsofservice', { templateUrl: 'Templates/publicapp/tos', controller: 'DocumentsCtrl' })
    this.registerScreen('app.admintermsofservice', { templateUrl: 'Templates/publicapp/admintos', controller: 'DocumentsCtrl' })
  }
}
