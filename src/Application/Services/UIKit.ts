/*
 * Registers the `UI` service, the text, number and address filters and the template directives in
 * one chain on one module. The filters are plain functions from `./UIKit/filters`, and a directive
 * here brings little more than its template address, so behaviour is changed elsewhere.
 */
import { AbstractService } from '#framework/components'
import { bignumber, formatAmount, indefiniteArticle, ordinal, startFrom, toTrusted, toTrustedURL } from './UIKit/filters'
import { createUI } from './UIKit/UI'

/** What every build uses to speak to the person in front of it. */
export class UIKit extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  /**
   * `createUI` is handed over uncalled: its event listeners and mask counts start when the factory
   * runs, not at registration.
   */
  override register() {
    this.module()
      .factory('UI', createUI)
      .directive('bindHtmlCompile', { templateUrl: 'Partials/kit/server-html', first: true })
      .directive('carousel', { templateUrl: 'Templates/directives/carousel' })
      .filter('toTrusted', toTrusted)
      .filter('toTrustedURL', toTrustedURL)
      .filter('formatAmount', formatAmount)
      .filter('ordinal', ordinal)
      .filter('bignumber', bignumber)
      .filter('startFrom', startFrom)
      .filter('indefiniteArticle', indefiniteArticle)
      .directive('messageBoxes', { templateUrl: 'Partials/shell/message-boxes' })
      .directive('floatingButtons', { templateUrl: 'Partials/shell/floating-buttons' })
  }
}
