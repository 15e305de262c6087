import { may } from '#app/Utility/may'
import { root } from '#framework/root'

/** Whether the staff's tools show, to somebody with this permission. */
export const staffMay = (permission: string) => !!root.ShowKestrovaAdminTools && may('signedIn', permission)
