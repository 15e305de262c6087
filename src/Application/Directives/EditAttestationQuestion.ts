/*
 * Registers the `editAttestation` directive on the module, drawn from the template
 * `Partials/edit_attestation`, with no logic of its own.
 */
import { AbstractDirective } from '#framework/components'

export class EditAttestationQuestion extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module().directive('editAttestation', { templateUrl: 'Partials/edit_attestation' })
  }
}
