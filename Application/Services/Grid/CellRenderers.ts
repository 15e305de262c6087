/*
 * Registers a module for the cell renderers' name, without requirements and without any members.
 */
import { AbstractService } from '#framework/components'

export class CellRenderers extends AbstractService {
  static moduleName = 'kestrova.services.cellrenderers'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
