/*
 * Registers the grid's cell editors by name with the module system, each as a function that
 * imports its file only when it is called.
 */
import { AbstractService } from '#framework/components'

export class CellEditors extends AbstractService {
  static moduleName = 'kestrova.services.celleditors'
  static requires = ['kestrova.services']
  static apps = ['*']

  override register() {
    // The outer function is the factory; the inner one, which it returns, starts the import.
    this.module()
      .factory('NumberEditor', () => () => import('./CellEditors/NumberEditor'))
      .factory('ValidationCellEditor', () => () => import('./CellEditors/ValidationCellEditor'))
      .factory('BooleanEditor', () => () => import('./CellEditors/BooleanEditor'))
      .factory('DateEditor', () => () => import('./CellEditors/DateEditor'))
      .factory('DateEditorWorkstation', () => () => import('./CellEditors/DateEditorWorkstation'))
      .factory('InCellSelectEditor', () => () => import('./CellEditors/InCellSelectEditor'))
      .factory('TypeAheadEditor', () => () => import('./CellEditors/TypeAheadEditor'))
  }
}
