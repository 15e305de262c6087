/*
 * Registers `createUITabs` as the factory of the `UITabs` service, in a module that requires
 * `kestrova.services`.
 */
import { AbstractService } from '#framework/components'
import { createUITabs } from './UITabs/UITabs'

export class UITabs extends AbstractService {
  static moduleName = 'kestrova.services.uitabs'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    this.module().factory('UITabs', createUITabs)
  }
}
