/*
 * Registers the web workstation's list of challenge templates and the item screen below it. The
 * list definition names that same screen as its `item`, so the two names have to stay equal.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class ChallengeTemplates extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.challengetemplates'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('ChallengeTemplateItemCtrl', () => import('./ChallengeTemplates/ChallengeTemplateItemCtrl'))
    this.registerList('challenge_templates', () => import('./ChallengeTemplates/list'))
    this.registerScreen('challenge_templates.item', {
      templateUrl: 'Templates/workstation/challenge_template_item',
      controller: 'ChallengeTemplateItemCtrl',
    })
  }
}
