/*
 * Registers the library's controllers and screens, and declares the event for a changed
 * newsletter. Four calls are named to staleAfter with that event, among them one of the dashboard,
 * because their answers depend on what the member has chosen.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

declare module '#framework/events' {
  interface Events {
    /** The member has changed how often the library's newsletter comes, or what it covers. */
    newsletterChanged: []
  }
}

export class Learn extends AbstractController {
  static moduleName = 'kestrova.controllers.learn'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web', 'mobile', 'api']

  override register() {
    this.module()
      .controller('LearnCtrl', () => import('./Learn/LearnCtrl'))
      .controller('LearnItemCtrl', () => import('./Learn/LearnItemCtrl'))
      .controller('LearnMytopicsCtrl', () => import('./Learn/LearnMytopicsCtrl'))
      .run(
        staleAfter(
          'newsletterChanged',
          'Learn\\GetLearnContent',
          'Learn\\GetLearnContentItem',
          'Learn\\GetLearnTopics',
          'Dashboard\\GetEmpHighPriorityTasks',
        ),
      )
    // The api build stops here: it has the controllers and the stale rule, but no screens.
    // Whatever it needs as well has to be registered above this line.
    if (Environment.purpose === 'api') return
    this.registerScreen('app.learn', { templateUrl: 'Templates/learn', controller: 'LearnCtrl', sticky: true })
    this.registerScreen('app.learnitem', { templateUrl: 'Templates/learn_item', controller: 'LearnItemCtrl' })
    this.registerScreen('app.learnmytopics', { templateUrl: 'Templates/learn_mytopics', controller: 'LearnMytopicsCtrl', cache: false })
  }
}
