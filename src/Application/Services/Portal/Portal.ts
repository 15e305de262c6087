/*
 * Builds the portal service of the console, whose staff tools are switched by a cookie.
 */
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { mayUseStaffTools, staffToolsShow } from '#app/Services/Menu/context'
import type { Portal } from '#app/Services/MobileServices/Portal'
import { ShowAppDownloadDialog, SendAppLinkText } from './appDownload'

/**
 * Besides the cookie of the staff tools, these are the three that actAs writes, so clearing them
 * also ends acting as somebody else.
 */
const elevated = ['kvsuperadmin', 'ai', 'ao', 'ap']

function toggleShowAdminTools() {
  if (!mayUseStaffTools()) return
  const cookies = service('KvCookies')
  if (cookies.get('kvsuperadmin')) cookies.remove('kvsuperadmin')
  else cookies.put('kvsuperadmin', '1')
  // Worked out after the cookie has changed and before the broadcast, so that listeners read the
  // new value.
  root.ShowKestrovaAdminTools = staffToolsShow()
  broadcast('showAdminToolsUpdated')
}

export const createConsolePortal = (): Portal => ({
  ShowAppDownloadDialog,
  SendAppLinkText,
  showAdminTools: staffToolsShow,
  toggleShowAdminTools,
  clearElevatedPermissionCookies: () => elevated.forEach((name) => service('KvCookies').remove(name)),
})
