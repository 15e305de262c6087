/*
 * Registers the `chat` directive with its template `Partials/chat`, and declares `'*'` as its
 * apps.
 */
import { AbstractDirective } from '#framework/components'

export class Chat extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['*']

  override register() {
    this.module().directive('chat', { templateUrl: 'Partials/chat' })
  }
}
