import type { StateName } from '#contract/states'
import { AbstractController } from '#framework/components'
import type { Controller, Lazy } from '#framework/modules'

/** The class file of a feature that has a list in the staff's workstation. */
export abstract class AbstractWorkstation extends AbstractController {
  /** `list` imports the file whose default export is the feature's `workstationList`. */
  registerList(state: StateName, list: Lazy<Controller>) {
    const controller = `list of ${state}`
    this.module().controller(controller, list)
    this.registerScreen(state, { templateUrl: 'Templates/workstation/list', controller })
  }
}
