import { AbstractDirective } from '#framework/components'

export class Calendar extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('calendarCard', { templateUrl: 'Partials/dashboard/calendar_card' })
  }
}
