/*
 * Registers the timeline module from its configuration, with no required modules listed.
 */
import { AbstractController } from '#framework/components'

export class Timeline extends AbstractController {
  static moduleName = 'kestrova.controllers.timeline'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
