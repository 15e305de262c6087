import { createAuthBox } from './createAuthBox'
import { phone } from './phone'

export function AuthBoxCtrl() {
  return createAuthBox(phone)
}
