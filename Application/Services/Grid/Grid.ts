/*
 * Registers the grid's module name alone; nothing is chained onto the module here.
 */
import { AbstractService } from '#framework/components'

export class Grid extends AbstractService {
  static moduleName = 'kestrova.services.grid'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
