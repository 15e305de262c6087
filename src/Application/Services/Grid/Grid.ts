import { AbstractService } from '#framework/components'
import { KestrovaTable } from './Grid/KestrovaTable'

export class Grid extends AbstractService {
  static moduleName = 'kestrova.services.grid'
  static requires = ['kestrova.services', 'kestrova.services.celleditors']
  static apps = ['*']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
      .factory('KestrovaTable', () => KestrovaTable)
      .directive('dataGrid', { templateUrl: 'Partials/data_grid' })
      .directive('gridTools', { templateUrl: 'Partials/grid_tools' })
      .directive('gridRows', { templateUrl: 'Partials/grid_rows' })
  }
}
