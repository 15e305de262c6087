/*
 * Registers the staff's side of the learning library: its list, its item screen and the controller
 * behind that screen. It also declares the `libraryChanged` event and ties three `Learn` calls to
 * it through `staleAfter`. The controller and the list are imported inside functions, so their
 * code is fetched when first asked for.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

declare module '#framework/events' {
  interface Events {
    /** Staff have changed an item of the library. */
    libraryChanged: []
  }
}

export class LearnContent extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.learncontent'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('LearnContentItemCtrl', () => import('./LearnContent/LearnContentItemCtrl'))
      .run(staleAfter('libraryChanged', 'Learn\\GetLibraryTopics', 'Learn\\GetLearnContent', 'Learn\\GetLearnContentItem'))
    this.registerList('learn_content', () => import('./LearnContent/list'))
    this.registerScreen('learn_content.item', {
      templateUrl: 'Templates/workstation/learn_content_item',
      controller: 'LearnContentItemCtrl',
    })
  }
}
