/*
 * Registers the branding module under its configured name; its own requirement list is empty.
 */
import { AbstractService } from '#framework/components'

export class Branding extends AbstractService {
  static moduleName = 'kestrova.services.branding'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
