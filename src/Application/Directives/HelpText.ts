import { AbstractDirective } from '#framework/components'

export class HelpText extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('helpText', { templateUrl: 'Partials/helptext' })
  }
}
