/*
 * Sets up the screens on which an activity is reported, each with a controller behind a dynamic
 * import. What all builds share comes first; then the build's purpose decides between check-ins,
 * for mobile, and reports on behalf of others, for the rest. The screens share one helper object,
 * and its broadcast of activitiesChanged is the event to which the list of past reports is tied
 * here.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'
import { addActivityCommon } from './AddActivity/AddActivityCommon'
import { opensFileReview, opensReportForOthers } from './AddActivity/rights'

export class AddActivity extends AbstractController {
  static moduleName = 'kestrova.controllers.addactivity'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['*']

  /**
   * The factory returns the same object whenever it is called, so addActivityCommon must not keep
   * anything that belongs to a single screen.
   */
  override register() {
    this.module()
      .factory('AddActivityCommon', () => addActivityCommon)
      .controller('MoreActivityCtrl', () => import('./AddActivity/MoreActivityCtrl'))
      .controller('AddActivityMethodsCtrl', () => import('./AddActivity/AddActivityMethodsCtrl'))
      .controller('AddActivitySelfReportCtrl', () => import('./AddActivity/AddActivitySelfReportCtrl'))
      .controller('AddActivityDocCtrl', () => import('./AddActivity/AddActivityDocCtrl'))
      .controller('AddActivityQRCtrl', () => import('./AddActivity/AddActivityQRCtrl'))
      .controller('AddActivityDoneCtrl', () => import('./AddActivity/AddActivityDoneCtrl'))
      .directive('barcodeScannerOverlay', { templateUrl: 'Partials/barcodescanner_overlay', first: true })

    // The document screen leads here after a submission, except on the phone when the result is
    // 'submitted', which opens the dashboard.
    this.registerScreen('app.addactivity', {
      templateUrl: 'Templates/moreactivity',
      controller: 'MoreActivityCtrl',
      phoneUrl: '/moreactivity',
      cache: false,
      sticky: true,
    })
    this.registerScreen('app.addactivitymethod', {
      templateUrl: 'Templates/addactivity_method',
      controller: 'AddActivityMethodsCtrl',
      cache: false,
    })
    // Step 0 gathers files and step n asks question n, so /add-activity/doc-upload/12/2 opens the
    // second question for type 12. The default matters because openStep leaves the step undefined
    // when it returns to the first.
    this.registerScreen('app.addactivitydocupload', {
      templateUrl: 'Templates/addactivity_docupload',
      controller: 'AddActivityDocCtrl',
      phoneUrl: '/add-activity/doc-upload/{activitytypeid}/{step}',
      cache: false,
      params: { step: '0' },
    })
    this.registerScreen('app.addactivityselfreport', {
      templateUrl: 'Templates/addactivity_selfreport',
      controller: 'AddActivitySelfReportCtrl',
      cache: false,
    })
    if (Environment.purpose === 'mobile') this.registerCheckins()
    else this.registerReportsForOthers()
  }

  registerCheckins() {
    this.module().controller('AddActivityGeoCtrl', () => import('./AddActivity/AddActivityGeoCtrl'))
    this.registerAvailableRouteState('app.addactivityqr', {
      url: '/add-activity/qr/{activitytypeid}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_qr.app', controller: 'AddActivityQRCtrl' } },
    })
    this.registerAvailableRouteState('app.addactivitygeo', {
      url: '/add-activity/geo/{activitytypeid}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_geo.app', controller: 'AddActivityGeoCtrl' } },
    })
    // The URL names no activity. If the params bring one, the controller shows that report;
    // otherwise it goes by the check-in stored on the device.
    this.registerAvailableRouteState('app.addactivitydone', {
      url: '/add-activity/done',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_done.app', controller: 'AddActivityDoneCtrl' } },
    })
  }

  registerReportsForOthers() {
    this.module()
      .controller('AddActivityAdminReportCtrl', () => import('./AddActivity/forOthers/AddActivityAdminReportCtrl'))
      .controller('AddActivityReviewCtrl', () => import('./AddActivity/forOthers/AddActivityReviewCtrl'))
      .run(staleAfter('activitiesChanged', 'AddActivity\\GetPastAdminReported'))
    // The right is handed over as a function and not evaluated during registration. The review
    // screen below has a right of its own, so changing one leaves the other as it is.
    this.registerScreen('app.addactivityadminreport', {
      templateUrl: 'Templates/addactivity_adminreport',
      controller: 'AddActivityAdminReportCtrl',
      params: { statename: 'selectEmployees', kestrovaadmin: false },
      allowed: opensReportForOthers,
    })
    this.registerScreen('app.addactivityreview', {
      templateUrl: 'Templates/addactivity_adminreportreview',
      controller: 'AddActivityReviewCtrl',
      params: { kestrovaadmin: false },
      allowed: opensFileReview,
    })
  }
}
