/*
 * Registers the module for apps and devices from its configuration, with no required modules
 * listed.
 */
import { AbstractController } from '#framework/components'

export class AppsDevices extends AbstractController {
  static moduleName = 'kestrova.controllers.appsdevices'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
