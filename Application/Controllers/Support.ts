/*
 * Registers the support module under its configured name; its own requirement list is empty.
 */
import { AbstractController } from '#framework/components'

export class Help extends AbstractController {
  static moduleName = 'kestrova.controllers.support'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
