/*
 * Builds the log-in box from the shared `createAuthBox` and the phone's ways.
 */
import { createAuthBox } from './createAuthBox'
import { phone } from './phone'

export default function AuthBoxCtrl() {
  return createAuthBox(phone)
}
