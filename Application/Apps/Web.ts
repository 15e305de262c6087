/*
 * Registers the web app's module with the modules it requires. Its configuration runs through
 * three functions: `appConfig` for the frame, the dashboard and the builder's states, then the two
 * that deal with failed calls and the log-in.
 */
import { AbstractApp } from '#framework/components'
import { navigation } from '#framework/navigation'
import { RoutingStateBuilder } from '#framework/states'
import { leadToLogin, tellFailedCalls } from './Web/failedCalls'

export class Web extends AbstractApp {
  static moduleName = 'kestrova'
  static app = 'web'
  static requires = [
    'kestrova.services',
    'kestrova.services.unifyapi',
    'kestrova.services.uitabs',
    'kestrova.services.scrollhash',
    'kestrova.controllers.support',
    'kestrova.controllers.resources',
  ]

  override register() {
    this.module(this.config.moduleName, this.config.requires).config(this.appConfig).config(tellFailedCalls).config(leadToLogin)
  }

  appConfig = () => {
    navigation.state('app', { abstract: true, url: '', views: { '@': { templateUrl: 'Templates/frame.web', first: true } } })
    // Fills the view named `dashboard` inside the template of the state `app`.
    navigation.state('app.dashboard', { url: '/dashboard/{showhelp}', views: { 'dashboard@app': { templateUrl: 'Templates/empty' } } })
    new RoutingStateBuilder().registerStates(navigation)
    navigation.otherwise('/dashboard/')
  }
}
