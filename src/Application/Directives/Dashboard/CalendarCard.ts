/*
 * Registers the `calendarCard` directive with its dashboard template, for the web alone.
 */
import { AbstractDirective } from '#framework/components'

export class Calendar extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module().directive('calendarCard', { templateUrl: 'Partials/dashboard/calendar_card' })
  }
}
