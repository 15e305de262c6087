import { AbstractController } from '#framework/components'

export class Wishlist extends AbstractController {
  static moduleName = 'kestrova.controllers.wishlistitems'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
