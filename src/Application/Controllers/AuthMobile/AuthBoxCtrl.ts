/*
 * Builds the shared sign-in box with the phone's ways.
 */
import { createAuthBox } from '../Auth/createAuthBox'
import { phone } from './phone'

export function AuthBoxCtrl() {
  return createAuthBox(phone)
}
