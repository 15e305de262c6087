import { AbstractDirective } from '#framework/components'

export class BiometricsCard extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('biometricsCard', { templateUrl: 'Partials/biometrics_card' })
  }
}
