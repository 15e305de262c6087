/*
 * Puts the pickers, typeaheads, file element and filters on one module, so that a template can use
 * them by their directive names. Each registration pairs a name with a template path and holds no
 * behaviour of its own. The calls are chained on what `module()` returns, and none of them depends
 * on another, so their order carries no meaning.
 */
import { AbstractDirective } from '#framework/components'

/** What the console's forms and filters share. */
export class ConsoleElements extends AbstractDirective {
  static moduleName = 'kestrova.services'
  static requires: string[] = []
  static apps = ['web', 'api']

  override register() {
    this.module()
      .directive('selectCompanyId', { templateUrl: 'Partials/pickers/company-id' })
      .directive('selectEmployeeTags', { templateUrl: 'Partials/pickers/employee-tags' })
      .directive('selectActivityTypeIds', { templateUrl: 'Partials/pickers/activity-type-ids' })
      .directive('selectEmployeeGroupParents', { templateUrl: 'Partials/pickers/employee-group-parents' })
      .directive('selectActivityGroupId', { templateUrl: 'Partials/pickers/activity-group-id' })
      .directive('individualTypeahead', { templateUrl: 'Partials/pickers/individual' })
      .directive('linkedObjectTypeahead', { templateUrl: 'Partials/pickers/linked-object' })
      .directive('s3File', { templateUrl: 'Templates/directives/s3_file' })
      .directive('cyberFilters', { templateUrl: 'Partials/kit/cyber-filters' })
      .directive('selectEmployees', { templateUrl: 'Templates/directives/selectemployees' })
  }
}
