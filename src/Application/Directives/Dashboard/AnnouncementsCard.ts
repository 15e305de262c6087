/*
 * Registers the `announcementsCard` directive with its dashboard template, for the web and the
 * mobile app.
 */
import { AbstractDirective } from '#framework/components'

export class Announcements extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().directive('announcementsCard', {
      templateUrl: 'Partials/dashboard/announcements_card',
    })
  }
}
