import { AbstractDirective } from '#framework/components'

export class NotificationsCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('notificationsCard', {
      templateUrl: 'Partials/dashboard/notifications_card',
    })
  }
}
