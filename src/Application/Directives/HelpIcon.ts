/*
 * Registers the help elements, five directives on one module, each with its own template under
 * `Partials/help`. The calls are chained, so they rely on `directive` handing back something that
 * can register the next.
 */
import { AbstractDirective } from '#framework/components'

export class HelpIcon extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module()
      .directive('helpIcon', { templateUrl: 'Partials/help/help-icon' })
      .directive('helpBtn', { templateUrl: 'Partials/help/help-btn' })
      .directive('internalHelp', { templateUrl: 'Partials/help/internal-help' })
      .directive('helpFooter', { templateUrl: 'Partials/help/help-footer' })
      .directive('helpDialogs', { templateUrl: 'Partials/help/help-dialogs' })
  }
}
