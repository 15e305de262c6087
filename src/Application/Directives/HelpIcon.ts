import { AbstractDirective } from '#framework/components'

export class HelpIcon extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .directive('helpIcon', { templateUrl: 'Partials/help-icon' })
      .directive('helpBtn', { templateUrl: 'Partials/help-btn' })
      .directive('internalHelp', { templateUrl: 'Partials/internal-help' })
      .directive('helpFooter', { templateUrl: 'Partials/help-footer' })
      .directive('helpDialogs', { templateUrl: 'Partials/help-dialogs' })
  }
}
