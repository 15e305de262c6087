/*
 * Registers a module name with an empty list of requirements, and adds no service to it.
 */
import { AbstractService } from '#framework/components'

export class MobileUX extends AbstractService {
  static moduleName = 'kestrova.services.mobileux'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
