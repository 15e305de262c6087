/*
 * Registers `createFeatureSets` as the factory behind the `FeatureSets` service, which holds no
 * logic of its own here.
 */
import { AbstractService } from '#framework/components'
import { createFeatureSets } from './FeatureSets/FeatureSets'

export class FeatureSets extends AbstractService {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web']

  override register() {
    this.module().factory('FeatureSets', createFeatureSets)
  }
}
