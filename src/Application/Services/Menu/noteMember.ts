import { root } from '#framework/root'
import { noteContext } from '../MobileUnifyAPI/context'

/** Notes whom the app acts for; the answer tells later whether it is still that member, in the same signed-in context. */
export function noteMember() {
  const lasts = noteContext()
  const member = root.RootData?.Individual?.EmployeeID
  return () => lasts() && root.RootData?.Individual?.EmployeeID === member
}
