/*
 * Registers two directives for copying links, one for a hash and one for a tab, each with its own
 * template.
 */
import { AbstractDirective } from '#framework/components'

export class CopyLinks extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module()
      .directive('copyHashLink', { templateUrl: 'Partials/copyhashlink' })
      .directive('copyTabLink', { templateUrl: 'Partials/copytablink' })
  }
}
