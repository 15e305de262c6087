/*
 * Registers the tabs' module name, separate from the class of the same name in `ScrollHash`.
 */
import { AbstractService } from '#framework/components'

export class UITabs extends AbstractService {
  static moduleName = 'kestrova.services.uitabs'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
