/*
 * Registers `cssHeightSquare` as an attribute, whose behaviour is code and not a template, and
 * declares `mobile` as its app.
 */
import { AbstractDirective } from '#framework/components'
import { cssHeightSquare } from './CSSHeightSquare/cssHeightSquare'

export class CSSHeightSquare extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module().attribute('cssHeightSquare', cssHeightSquare)
  }
}
