/*
 * Registers the branding service for the web and mobile apps, built by `createBranding` when the
 * module system asks.
 */
import { AbstractService } from '#framework/components'
import { createBranding } from './Branding/Branding'

export class Branding extends AbstractService {
  static moduleName = 'kestrova.services.branding'
  static requires = ['kestrova.services']
  static apps = ['web', 'mobile']

  override register() {
    this.module().factory('Branding', createBranding)
  }
}
