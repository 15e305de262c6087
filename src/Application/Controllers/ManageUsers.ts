/*
 * Registers the four screens for managing users, each with its template and its controller. The
 * controllers are imported inside functions, so the code of a screen is fetched when it is first
 * needed. The screen names are also used for navigation in `links` and in the upload wizard, and
 * have to match there.
 */
import { AbstractController } from '#framework/components'

export class ManageUsers extends AbstractController {
  static moduleName = 'kestrova.controllers.manageusers'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('ManageUsersCtrl', () => import('./ManageUsers/ManageUsersCtrl'))
      .controller('EligibilityUploadCtrl', () => import('./ManageUsers/EligibilityUploadCtrl'))
      .controller('EligibilityUploadReviewCtrl', () => import('./ManageUsers/EligibilityUploadReviewCtrl'))
      .controller('CustomEndpointsCtrl', () => import('./ManageUsers/CustomEndpointsCtrl'))

    this.registerScreen('app.manage_users', { templateUrl: 'Templates/manage_users', controller: 'ManageUsersCtrl' })
    // `historyOnly` defaults to false, which opens the wizard; `eligibilityUpload(true)` opens the
    // same screen on its history.
    this.registerScreen('app.eligibility_upload', {
      templateUrl: 'Templates/eligibility_upload',
      controller: 'EligibilityUploadCtrl',
      params: { historyOnly: false },
    })
    this.registerScreen('app.eligibility_uploadreview', {
      templateUrl: 'Templates/eligibility_upload_review',
      controller: 'EligibilityUploadReviewCtrl',
    })
    this.registerScreen('app.custom_eligibility_endpoints', {
      templateUrl: 'Templates/custom_endpoints',
      controller: 'CustomEndpointsCtrl',
    })
  }
}
