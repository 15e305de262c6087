/*
 * Registers the geo module under its configured name; its own requirement list is empty.
 */
import { AbstractService } from '#framework/components'

export class Geo extends AbstractService {
  static moduleName = 'kestrova.services.geo'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
