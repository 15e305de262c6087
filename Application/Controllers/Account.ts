/*
 * Registers the account module under its configured name; its own requirement list is empty.
 */
import { AbstractController } from '#framework/components'

export class Account extends AbstractController {
  static moduleName = 'kestrova.controllers.account'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
