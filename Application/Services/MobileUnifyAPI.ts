/*
 * Registers its module as `kestrova.services.unifyapi`, a name that differs from the class's own.
 */
import { AbstractService } from '#framework/components'

export class MobileUnifyAPI extends AbstractService {
  static moduleName = 'kestrova.services.unifyapi'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
