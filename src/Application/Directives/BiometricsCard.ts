/*
 * Registers the `biometricsCard` directive, which consists of its template path, and declares
 * `mobile` as its app.
 */
import { AbstractDirective } from '#framework/components'

export class BiometricsCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module().directive('biometricsCard', { templateUrl: 'Partials/biometrics_card' })
  }
}
