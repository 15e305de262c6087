/*
 * Registers the `addactivityCard` directive with its dashboard template, and lists the web as its
 * one app.
 */
import { AbstractDirective } from '#framework/components'

export class AddActivityCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module().directive('addactivityCard', {
      templateUrl: 'Partials/dashboard/addactivity_card',
    })
  }
}
