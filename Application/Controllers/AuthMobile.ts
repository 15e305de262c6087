/*
 * Registers the authentication module under its configured name; its own requirement list is
 * empty.
 */
import { AbstractController } from '#framework/components'

export class AuthMobile extends AbstractController {
  static moduleName = 'kestrova.controllers.auth'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
