/*
 * Leaves all the work of the outer state to exposeNavigation.
 */
import { exposeNavigation } from './exposeNavigation'

export function AppCtrl() {
  exposeNavigation()
}
