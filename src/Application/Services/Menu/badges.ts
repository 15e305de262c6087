import type { BadgeCounts, MenuItem } from '#contract/Menu'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    /** Absent until the first reply. */
    BadgeCounts?: BadgeCounts
    /** Asks the server for fresh counts; nobody waits for them. Absent until the context is loaded. */
    RefreshBadgeCounts?: () => void
    /** Whether there is a count for the entry, be it 0. */
    hasBadge?: (menuItem: MenuItem) => boolean
  }
}

export function installBadges() {
  root.RefreshBadgeCounts = () => void refresh()
  root.RefreshBadgeCounts()
  root.hasBadge = ({ StateName }) => !!root.BadgeCounts && Object.hasOwn(root.BadgeCounts, StateName)
}

async function refresh() {
  const reply = await requestAside('MenuBadges')
  if (reply?.success) root.BadgeCounts = reply.payload
}

export function forgetBadges() {
  root.BadgeCounts = undefined
  root.RefreshBadgeCounts = undefined
  root.hasBadge = undefined
}
