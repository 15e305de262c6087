import { AbstractDirective } from '#framework/components'

/** The code editor. No screen of the phone has one, so its library stays out of the phone's packages. */
export class HTMLEditor extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module().directive('htmlEditor', { templateUrl: 'Partials/kit/html-editor' })
  }
}
