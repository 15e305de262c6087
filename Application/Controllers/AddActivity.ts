/*
 * Registers the module for adding activities from its configuration, with no required modules
 * listed.
 */
import { AbstractController } from '#framework/components'

export class AddActivity extends AbstractController {
  static moduleName = 'kestrova.controllers.addactivity'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
