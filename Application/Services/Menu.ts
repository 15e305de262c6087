/*
 * Registers the menu's module name; the `Menu` service is not added by this class.
 */
import { AbstractService } from '#framework/components'

export class Menu extends AbstractService {
  static moduleName = 'kestrova.services.menu'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
