import { ErrorScreen } from './ErrorScreen'
import { keepMenuShut } from './menuDrag'

export function ErrorCtrl() {
  keepMenuShut()
  ErrorScreen.Load()
  return ErrorScreen
}
