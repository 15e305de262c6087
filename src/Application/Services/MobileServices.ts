/*
 * Registers the mobile app's services, one directive and a run step on a single module. The
 * factories are handed over uncalled, so importing them here creates no service yet. `installHelp`
 * goes in as a run step rather than as a service.
 */
import { AbstractService } from '#framework/components'
import { createGeoTrackerVexel } from './Geo/GeoTrackerVexel'
import { createHelpService, installHelp } from './MobileServices/helpService'
import { createLocationSettings } from './MobileServices/LocationSettings'
import { createMobileStorage } from './MobileServices/MobileStorage'
import { createPortal } from './MobileServices/Portal'
import { createPageServ } from './MobileServices/PageServ'
import { createEmitService } from './MobileServices/EmitService'

export class MobileServices extends AbstractService {
  static moduleName = 'kestrova.services'
  /**
   * These are module names, not service names: 'kestrova.services.minicache' is the `moduleName`
   * of the `MiniCache` class. A name changed there has to change here too.
   */
  static requires = [
    'kestrova.services.geo',
    'kestrova.services.minicache',
    'kestrova.services.unifyapi',
    'kestrova.services.mobiletransitions',
  ]
  static apps = ['mobile']

  override register() {
    this.module()
      .factory('MobileStorage', createMobileStorage)
      .factory('Portal', createPortal)
      .factory('PageServ', createPageServ)
      .factory('EmitService', createEmitService)
      .factory('GeoTrackerVexel', createGeoTrackerVexel)
      .factory('LocationSettings', createLocationSettings)
      .factory('helpService', createHelpService)
      .directive('selectEmployees', { templateUrl: 'Templates/directives/selectemployees.app' })
      .run(installHelp)
  }
}
