/*
 * Registers the resources module from its configuration, with no required modules listed.
 */
import { AbstractController } from '#framework/components'

export class Resources extends AbstractController {
  static moduleName = 'kestrova.controllers.resources'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
