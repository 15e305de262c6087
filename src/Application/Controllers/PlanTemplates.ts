/*
 * Registers the list and the item screen for plan templates in the web app. The controllers and
 * the list are imported by functions, so their code loads when those are called. The item screen
 * finds its controller by the registered name.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class PlanTemplates extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.plantemplates'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('PlanTemplateItemCtrl', () => import('./PlanTemplates/PlanTemplateItemCtrl'))
    this.registerList('plan_templates', () => import('./PlanTemplates/list'))
    this.registerScreen('plan_templates.item', {
      templateUrl: 'Templates/workstation/plan_template_item',
      controller: 'PlanTemplateItemCtrl',
    })
  }
}
