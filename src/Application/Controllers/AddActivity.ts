import { AbstractController } from '#framework/components'
import { addActivityCommon } from './AddActivity/AddActivityCommon'
import { opensReportForOthers } from './AddActivity/rights'

export class AddActivity extends AbstractController {
  static moduleName = 'kestrova.controllers.addactivity'
  static requires = ['kestrova.controllers', 'kestrova.services', 'kestrova.services.geo']
  static apps = ['web', 'api', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('AddActivityCommon', () => addActivityCommon)
      .controller('MoreActivityCtrl', () => import('./AddActivity/MoreActivityCtrl'))
      .controller('AddActivityMethodsCtrl', () => import('./AddActivity/AddActivityMethodsCtrl'))
      .controller('AddActivitySelfReportCtrl', () => import('./AddActivity/AddActivitySelfReportCtrl'))
      .controller('AddActivityQRCtrl', () => import('./AddActivity/AddActivityQRCtrl'))
      .controller('AddActivityDoneCtrl', () => import('./AddActivity/AddActivityDoneCtrl'))
      .directive('barcodeScannerOverlay', { templateUrl: 'Partials/barcodescanner_overlay' })
    if (Environment.purpose === 'mobile') this.registerPhoneStates()
    else this.registerConsoleStates()
  }

  registerPhoneStates() {
    const state = this.registerAvailableRouteState
    state('app.addactivity', {
      url: '/moreactivity',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/moreactivity', controller: 'MoreActivityCtrl' } },
    })
    state('app.addactivitymethod', {
      url: '/add-activity/method/{activitytypeid}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_method', controller: 'AddActivityMethodsCtrl' } },
    })
    state('app.addactivityqr', {
      url: '/add-activity/qr/{activitytypeid}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_qr.app', controller: 'AddActivityQRCtrl' } },
    })
    state('app.addactivitydocupload', {
      url: '/add-activity/doc-upload/{activitytypeid}/{step}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_docupload' } },
      params: { step: { value: '0', squash: true } },
    })
    state('app.addactivitygeo', {
      url: '/add-activity/geo/{activitytypeid}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_geo.app' } },
    })
    state('app.addactivityselfreport', {
      url: '/add-activity/self-report/{activitytypeid}/{prefilltoday}',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_selfreport', controller: 'AddActivitySelfReportCtrl' } },
    })
    state('app.addactivitydone', {
      url: '/add-activity/done',
      cache: false,
      views: { menuContent: { templateUrl: 'Templates/addactivity_done.app', controller: 'AddActivityDoneCtrl' } },
    })
  }

  registerConsoleStates() {
    const state = this.registerAvailableRouteState
    state('app.addactivity', {
      url: '/add-activity',
      sticky: true,
      pageTitle: 'Kestrova - Add Activity',
      views: { addactivity: { templateUrl: 'Templates/moreactivity', controller: 'MoreActivityCtrl' } },
    })
    state('app.addactivitymethod', {
      url: '/add-activity/method/:activitytypeid',
      pageTitle: 'Kestrova - Add Activity',
      views: { addactivity_method: { templateUrl: 'Templates/addactivity_method', controller: 'AddActivityMethodsCtrl' } },
    })
    state('app.addactivitydocupload', {
      url: '/add-activity/doc-upload/:activitytypeid',
      pageTitle: 'Kestrova - Document Upload',
      views: { addactivity_docupload: { templateUrl: 'Templates/addactivity_docupload' } },
      params: { step: '0' },
    })
    state('app.addactivityselfreport', {
      url: '/add-activity/self-report/:activitytypeid/:prefilltoday',
      pageTitle: 'Kestrova - Self Report Activity',
      views: { addactivity_selfreport: { templateUrl: 'Templates/addactivity_selfreport', controller: 'AddActivitySelfReportCtrl' } },
    })
    state('app.addactivityadminreport', {
      url: '/add-activity/admin-report/:activitytypeid',
      pageTitle: 'Kestrova - Admin Report Activity',
      views: { addactivity_adminreport: { templateUrl: 'Templates/addactivity_adminreport' } },
      params: { statename: 'selectEmployees', kestrovaadmin: false },
      allowed: opensReportForOthers,
    })
    state('app.addactivityreview', {
      url: '/add-activity/review/:activityFileIDLong',
      pageTitle: 'Kestrova - Admin Report Activity',
      views: { addactivity_review: { templateUrl: 'Templates/addactivity_adminreportreview' } },
      params: { kestrovaadmin: false },
      allowed: opensReportForOthers,
    })
  }
}
