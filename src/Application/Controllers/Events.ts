/*
 * Registers the event screens and declares the `eventsChanged` event, whose broadcast `staleAfter`
 * ties to the list and single-series endpoints. Two controllers are registered everywhere, while
 * screens depend on `Environment.purpose`: mobile gets the list and one event, web also gets
 * creating and editing. Controllers are imported dynamically, so their code loads only when asked
 * for.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

declare module '#framework/events' {
  interface Events {
    /**
     * The empty tuple means that a broadcast carries no arguments, so listeners learn that
     * something changed but not which series.
     */
    eventsChanged: []
  }
}

export class Events extends AbstractController {
  static moduleName = 'kestrova.controllers.events'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile', 'api']

  override register() {
    const module = this.module()
      .controller('EventsCtrl', () => import('./Events/EventsCtrl'))
      .controller('EventCtrl', () => import('./Events/EventCtrl'))
      .run(staleAfter('eventsChanged', 'Events\\EventList', 'Events\\EventSingle'))
    if (Environment.purpose === 'mobile') {
      this.registerScreen('app.events', {
        templateUrl: 'Templates/events.app',
        controller: 'EventsCtrl',
        phoneUrl: '/events/',
        cache: false,
        params: { completed: null },
      })
      // `EventCtrl` compares `noback` with the text 'true', so any other value in the address
      // counts as false.
      this.registerScreen('app.event', {
        templateUrl: 'Templates/event',
        controller: 'EventCtrl',
        phoneUrl: '/events/{eventSeriesIDLong}/{noback}',
        cache: false,
      })
    } else if (Environment.purpose === 'web') {
      module
        .controller('EditEventCtrl', () => import('./Events/EditEventCtrl'))
        .controller('EventCreateCtrl', () => import('./Events/EventCreateCtrl'))
      this.registerScreen('app.events', {
        templateUrl: 'Templates/events',
        controller: 'EventsCtrl',
        params: { completed: false, eventsListRefreshRequired: false },
      })
      // `eventSeries` carries a whole record to run again; the default null makes the wizard start
      // with an empty series.
      this.registerScreen('app.events.create', {
        templateUrl: 'Templates/event_create',
        controller: 'EventCreateCtrl',
        params: { eventSeries: null },
        sticky: 'each',
      })
      this.registerScreen('app.events.edit', { templateUrl: 'Templates/event_edit', controller: 'EditEventCtrl', sticky: 'each' })
      this.registerScreen('app.event', { templateUrl: 'Templates/event', controller: 'EventCtrl' })
    }
  }
}
