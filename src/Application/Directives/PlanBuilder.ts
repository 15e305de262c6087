import { AbstractDirective } from '#framework/components'

export class PlanBuilder extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('planbuilder', { templateUrl: 'Partials/planbuilder' })
  }
}
