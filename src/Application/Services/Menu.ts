/*
 * Registers `createMenu` as the factory of `Menu`, in a module that requires
 * `kestrova.services.unifyapi`.
 */
import { AbstractService } from '#framework/components'
import { createMenu } from './Menu/Menu'

export class Menu extends AbstractService {
  static moduleName = 'kestrova.services.menu'
  static requires = ['kestrova.services.unifyapi']
  static apps = ['*']

  override register() {
    this.module().factory('Menu', createMenu)
  }
}
