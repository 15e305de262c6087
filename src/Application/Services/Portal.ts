/*
 * Registers the factory createConsolePortal as the service 'Portal' in its own module, for the web
 * and api apps.
 */
import { AbstractService } from '#framework/components'
import { createConsolePortal } from './Portal/Portal'

export class Portal extends AbstractService {
  static moduleName = 'kestrova.services.portal'
  static requires = ['kestrova.services']
  static apps = ['web', 'api']

  override register() {
    this.module().factory('Portal', createConsolePortal)
  }
}
