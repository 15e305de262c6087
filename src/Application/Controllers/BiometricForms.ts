/*
 * Makes the workstation's biometric forms reachable in the web app: a list, and below it a screen
 * for the lines of one form. The controller and the list are imported only when their loaders run.
 */
import { AbstractWorkstation } from './Workstation/AbstractWorkstation'

export class BiometricForms extends AbstractWorkstation {
  static moduleName = 'kestrova.controllers.biometricforms'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module().controller('FormLinesCtrl', () => import('./BiometricForms/FormLinesCtrl'))
    this.registerList('biometric_forms', () => import('./BiometricForms/list'))
    this.registerScreen('biometric_forms.form_lines', {
      templateUrl: 'Templates/workstation/biometric_form_lines',
      controller: 'FormLinesCtrl',
    })
  }
}
