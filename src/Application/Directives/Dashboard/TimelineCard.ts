/*
 * Registers the `timelineCard` directive with its dashboard template, for the web and the mobile
 * app.
 */
import { AbstractDirective } from '#framework/components'

export class TimelineCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().directive('timelineCard', { templateUrl: 'Partials/dashboard/timeline_card' })
  }
}
