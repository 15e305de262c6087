/*
 * Registers the dashboard module from its configuration, with no required modules listed.
 */
import { AbstractController } from '#framework/components'

export class Dashboard extends AbstractController {
  static moduleName = 'kestrova.controllers.dashboard'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
