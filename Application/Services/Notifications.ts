/*
 * Registers the module name for notifications, with no requirements and no service attached here.
 */
import { AbstractService } from '#framework/components'

export class Notifications extends AbstractService {
  static moduleName = 'kestrova.services.notifications'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
