/*
 * Registers an empty module by its static name; the `KvCookies` service itself isn't added here.
 */
import { AbstractService } from '#framework/components'

export class KvCookies extends AbstractService {
  static moduleName = 'kestrova.services.kvcookies'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
