import { AbstractDirective } from '#framework/components'

export class EditAttestationQuestion extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module(this.config.moduleName, this.config.requires).directive('editAttestation', { templateUrl: 'Partials/edit_attestation' })
  }
}
