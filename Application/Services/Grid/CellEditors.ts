/*
 * Registers a module under the static name, asking for no other modules and adding nothing to it.
 */
import { AbstractService } from '#framework/components'

export class CellEditors extends AbstractService {
  static moduleName = 'kestrova.services.celleditors'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
