/*
 * Registers the grid's cell renderers, a filter and a header group as module factories. Each
 * factory yields a function that imports its class when called, so registering loads none of that
 * code. Whoever asks for one must call that function and await the module.
 */
import { AbstractService } from '#framework/components'

export class CellRenderers extends AbstractService {
  static moduleName = 'kestrova.services.cellrenderers'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    this.module()
      .factory('DateRenderer', () => () => import('./CellRenderers/DateRenderer'))
      .factory('CheckboxRenderer', () => () => import('./CellRenderers/CheckboxRenderer'))
      .factory('EmailRenderer', () => () => import('./CellRenderers/EmailRenderer'))
      .factory('FileCellRenderer', () => () => import('./CellRenderers/FileCellRenderer'))
      .factory('BooleanFilter', () => () => import('./CellRenderers/BooleanFilter'))
      .factory('CustomHeaderGroup', () => () => import('./CellRenderers/CustomHeaderGroup'))
      .factory('LeaderboardRenderer', () => () => import('./CellRenderers/LeaderboardRenderer'))
  }
}
