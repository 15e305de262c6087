/*
 * Registers the web workstation's screens for activity types, apps and devices, and integrations.
 * Each catalogue has a list and an item screen whose controller is imported on demand.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class Catalogues extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.catalogues'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('ActivityTypeItemCtrl', () => import('./Catalogues/ActivityTypeItemCtrl'))
      .controller('AppDeviceItemCtrl', () => import('./Catalogues/AppDeviceItemCtrl'))
      .controller('IntegrationItemCtrl', () => import('./Catalogues/IntegrationItemCtrl'))

    // The three names given to `registerList` are also the first part of the item screens' names,
    // and each list repeats the full screen name as its `item`. Renaming a catalogue means
    // changing all of these together.
    this.registerList('activity_types', () => import('./Catalogues/activityTypeList'))
    this.registerList('apps_devices', () => import('./Catalogues/appDeviceList'))
    this.registerList('integrations', () => import('./Catalogues/integrationList'))

    this.registerScreen('activity_types.item', {
      templateUrl: 'Templates/workstation/activity_type_item',
      controller: 'ActivityTypeItemCtrl',
    })
    this.registerScreen('apps_devices.item', { templateUrl: 'Templates/workstation/app_device_item', controller: 'AppDeviceItemCtrl' })
    this.registerScreen('integrations.item', { templateUrl: 'Templates/workstation/integration_item', controller: 'IntegrationItemCtrl' })
  }
}
