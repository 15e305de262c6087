/*
 * Registers the `attestationQuestions` directive with its template on the `kestrova.services`
 * module, and declares `'*'` as its apps.
 */
import { AbstractDirective } from '#framework/components'

export class AttestationQuestions extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('attestationQuestions', {
      templateUrl: 'Templates/directives/attestations',
    })
  }
}
