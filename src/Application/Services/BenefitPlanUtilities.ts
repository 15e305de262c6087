/*
 * Registers a module for the `mobile` app, passing its configured name and requirements
 * explicitly.
 */
import { AbstractService } from '#framework/components'

export class BenefitPlanUtilities extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
