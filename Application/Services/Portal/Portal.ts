/*
 * Builds the console's portal, whose state lives in the session's cookies. The admin tools show
 * when the real individual holds the permission and the `kvsuperadmin` cookie is set. Switching
 * them changes the cookie first, then the flag on `root`, and last tells the listeners.
 */
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import type { Portal } from '#app/Services/MobileServices/Portal'
import { ShowAppDownloadDialog, SendAppLinkText } from './appDownload'

const elevated = ['kvsuperadmin', 'ai', 'ao', 'ap']

/**
 * False as long as no context is loaded, and after a log-out, when `RootData` is an empty record.
 */
const mayUseAdminTools = () => !!root.RootData?.RealIndividual?.EmployeePermissionList?.includes('kestrova-admin-tools')

/** Whether the staff's own controls show. What staff may do is for the server to decide. */
const showAdminTools = () => mayUseAdminTools() && !!service('KvCookies').get('kvsuperadmin')

function toggleShowAdminTools() {
  if (!mayUseAdminTools()) return
  const cookies = service('KvCookies')
  if (cookies.get('kvsuperadmin')) cookies.remove('kvsuperadmin')
  else cookies.put('kvsuperadmin', '1')
  // Worked out again from the cookie just changed, and before the broadcast, so that listeners
  // find the new value.
  root.ShowKestrovaAdminTools = showAdminTools()
  broadcast('showAdminToolsUpdated')
}

export const createConsolePortal = (): Portal => ({
  ShowAppDownloadDialog,
  SendAppLinkText,
  showAdminTools,
  toggleShowAdminTools,
  clearElevatedPermissionCookies: () => elevated.forEach((name) => service('KvCookies').remove(name)),
})
