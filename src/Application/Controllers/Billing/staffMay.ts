import { may } from '#app/Utility/may'
import type { Permission } from '#contract/access'
import { root } from '#framework/root'

/** Whether the staff's tools show, to somebody with this permission. */
export const staffMay = (permission: Permission) => !!root.ShowKestrovaAdminTools && may('signedIn', permission)
