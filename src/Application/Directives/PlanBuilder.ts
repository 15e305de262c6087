/*
 * Registers the `planbuilder` directive and its template on the module, for the apps `web` and
 * `api`.
 */
import { AbstractDirective } from '#framework/components'

export class PlanBuilder extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module().directive('planbuilder', { templateUrl: 'Partials/planbuilder' })
  }
}
