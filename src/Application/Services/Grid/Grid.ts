/*
 * Registers the table class and the templates of three grid directives. The factory hands out the
 * KestrovaTable class itself, not an instance, so each caller constructs its own table.
 */
import { AbstractService } from '#framework/components'
import { KestrovaTable } from './Grid/KestrovaTable'

export class Grid extends AbstractService {
  static moduleName = 'kestrova.services.grid'
  static requires = ['kestrova.services', 'kestrova.services.celleditors']
  static apps = ['*']

  override register() {
    this.module()
      .factory('KestrovaTable', () => KestrovaTable)
      .directive('dataGrid', { templateUrl: 'Partials/kit/data-grid' })
      .directive('gridTools', { templateUrl: 'Partials/kit/grid-tools' })
      .directive('gridRows', { templateUrl: 'Partials/kit/grid-rows' })
  }
}
