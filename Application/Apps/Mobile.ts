/*
 * Registers the phone app's module and, as its configuration step, sets up the routes: an abstract
 * frame, the log-in screen inside it, the states from the builder and a fallback address.
 */
import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { RoutingStateBuilder } from '#framework/states'

export class Mobile extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'mobile'
  static requires: string[] = []

  override register() {
    this.module(this.config.moduleName, this.config.requires).config(this.appConfig)
  }

  appConfig = () => {
    navigation.state('app', { abstract: true, url: '', views: { '@': { templateUrl: 'Templates/menu.app', first: true } } })
    navigation.state('app.login', { url: '/login/{reset}/{email}', cache: false, views: { menuContent: { templateUrl: 'Templates/login.app', first: true } } })
    new RoutingStateBuilder().registerStates(navigation)
    // The two empty segments leave both `reset` and `email` blank.
    navigation.otherwise('/login//')
  }
}
