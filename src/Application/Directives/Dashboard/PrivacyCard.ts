/*
 * Registers the `privacyCard` directive with its dashboard template, for the web and the mobile
 * app.
 */
import { AbstractDirective } from '#framework/components'

export class PrivacyCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'mobile']

  override register() {
    this.module().directive('privacyCard', { templateUrl: 'Partials/dashboard/privacy_card' })
  }
}
