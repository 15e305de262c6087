import { AbstractService } from '#framework/components'

export class AppsDevices extends AbstractService {
  static moduleName = 'kestrova.services.appsdevices'
  static requires: string[] = []
  static apps = ['mobile']

  override register() {
    this.module(this.config.moduleName, this.config.requires)
  }
}
