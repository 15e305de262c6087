/*
 * Registers the one shared `dateUtilities` object as a service in `kestrova.services`; the factory
 * creates nothing new.
 */
import { AbstractService } from '#framework/components'
import { dateUtilities } from './DateUtilities/DateUtilities'

export class DateUtilities extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().factory('DateUtilities', () => dateUtilities)
  }
}
