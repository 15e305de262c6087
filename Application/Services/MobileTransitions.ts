/*
 * Registers a bare module; the log-out itself is in `createMobileTransitions`, which isn't
 * attached here.
 */
import { AbstractService } from '#framework/components'

export class MobileTransitions extends AbstractService {
  static moduleName = 'kestrova.services.mobiletransitions'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
