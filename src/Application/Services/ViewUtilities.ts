/*
 * Registers the shared `viewUtilities` object as the `ViewUtilities` service, so whoever asks for
 * it gets that same object.
 */
import { AbstractService } from '#framework/components'
import { viewUtilities } from './ViewUtilities/ViewUtilities'

export class ViewUtilities extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires = ['kestrova.services.mobiletransitions']
  static apps = ['*']

  override register() {
    this.module().factory('ViewUtilities', () => viewUtilities)
  }
}
