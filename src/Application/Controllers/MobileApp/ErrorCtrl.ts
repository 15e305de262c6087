import { on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { ErrorScreen } from './ErrorScreen'
import { keepMenuShut } from './menuDrag'

export function ErrorCtrl() {
  keepMenuShut()
  ErrorScreen.Load()
  // "Try Again" in the notice of a lost connection is meant for this screen, too.
  on('connectionBack', () => navigation.current.params.opt === 'timeout' && ErrorScreen.Restart())
  return ErrorScreen
}
