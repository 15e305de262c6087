/*
 * Puts the calendar's defaults on the module as the constant `CALENDAR_DEFAULTS`, and registers
 * the `calendar` directive with its template beside them.
 */
import { AbstractDirective } from '#framework/components'
import { CALENDAR_DEFAULTS } from './Calendar/defaults'

export class Calendar extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().constant('CALENDAR_DEFAULTS', CALENDAR_DEFAULTS).directive('calendar', { templateUrl: 'Partials/kit/calendar' })
  }
}
