import { AbstractDirective } from '#framework/components'

/** The staff's map, for the review of check-ins and the editor of places. */
export class WorkstationMap extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module().directive('kestrovaWorkstationMap', {
      templateUrl: 'Templates/workstation/map',
    })
  }
}
