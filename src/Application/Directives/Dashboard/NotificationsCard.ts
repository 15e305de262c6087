/*
 * Registers the `notificationsCard` directive with its dashboard template, for the web and the
 * mobile app.
 */
import { AbstractDirective } from '#framework/components'

export class NotificationsCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().directive('notificationsCard', {
      templateUrl: 'Partials/dashboard/notifications_card',
    })
  }
}
