/*
 * Registers the help list and the editor for one help content, and declares the event that ties
 * edits to the help shown elsewhere. The two help calls are named to staleAfter together with that
 * event, so a further call that returns help texts belongs in the same list.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

declare module '#framework/events' {
  interface Events {
    /** Staff have changed a help text, or where it shows. */
    helpChanged: []
  }
}

export class HelpContent extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.helpcontent'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('HelpItemCtrl', () => import('./HelpContent/HelpItemCtrl'))
      .run(staleAfter('helpChanged', 'Help\\ShowHelp', 'Help\\SearchHelp'))
    this.registerList('help', () => import('./HelpContent/list'))
    this.registerScreen('help.item', { templateUrl: 'Templates/workstation/help_item', controller: 'HelpItemCtrl' })
  }
}
