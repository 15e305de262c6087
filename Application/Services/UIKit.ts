import { AbstractService } from '#framework/components'
import { createUI } from './MobileServices/UI'

/** What every build uses to speak to the person in front of it. */
export class UIKit extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('UI', createUI)
      .directive('messageBoxes', { templateUrl: 'Partials/message-boxes' })
      .directive('floatingButtons', { templateUrl: 'Partials/floating-buttons' })
  }
}
