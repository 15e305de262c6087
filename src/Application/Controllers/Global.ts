/*
 * Registers AppCtrl for all apps through a dynamic import, which runs when the loader is called.
 */
import { AbstractController } from '#framework/components'

export class Global extends AbstractController {
  static moduleName = 'kestrova.controllers'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    this.module().controller('AppCtrl', () => import('./Global/AppCtrl'))
  }
}
