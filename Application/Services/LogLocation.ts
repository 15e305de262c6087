/*
 * Registers a module that requires no others and gets no factory, filter or directive here.
 */
import { AbstractService } from '#framework/components'

export class LogLocation extends AbstractService {
  static moduleName = 'kestrova.services.loglocation'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
