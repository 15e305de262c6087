import type { Permission } from '#contract/access'
import { root } from '#framework/root'

/**
 * Whether the person acted for, or the one signed in, has a permission. It says which controls show; what may be done is for
 * the server to decide.
 */
export function may(who: 'actedFor' | 'signedIn', permission: Permission) {
  const person = who === 'actedFor' ? root.RootData?.Individual : root.RootData?.RealIndividual
  return !!person?.EmployeePermissionList?.includes(permission)
}
