import { watchEffect } from 'vue'
import { openPageAnew } from '#app/Services/Forms/keepEntries'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { chainOf, states } from '#framework/states'
import { isOutdated, renewKeptPages } from '#platform/browser'
import type { WorkstationSettings } from '#app/Controllers/Console/workload'

declare module '#framework/root' {
  interface Root {
    /** The page is the staff's workstation. */
    isWorkstation?: boolean
    /** The page opens without a sign-in. */
    isPublicApp?: boolean
    /** The build is the one for pages that other sites embed. */
    isApi?: boolean
    showHeader?: boolean
    /** The question for a recommendation was answered or closed. */
    hideNPS?: boolean
    browserOutdated?: boolean
    Settings?: WorkstationSettings
  }
}

const frames = ['app', 'workstation']

/** Says which frame the page has. The other one has a menu and a context of its own, so that it is another page. */
export function chooseFrame() {
  root.isMobileApp = false
  root.isApi = Environment.purpose === 'api'
  // A page in somebody else's site shows its content and nothing around it.
  root.hideNPS = root.isApi
  root.browserOutdated = isOutdated()
  root.Settings = { ShowCompletedCount: false, ShowTimer: false, ShowOthersAnswerGroups: false }

  renewKeptPages()
  watchEffect(() => (document.title = states.get(navigation.current.name)?.record.pageTitle ?? 'Kestrova'))
  navigation.guard((state, params) => {
    const frame = chainOf(state.name)[0]!.name
    if (!frames.includes(frame)) return true
    const isWorkstation = frame === 'workstation'
    root.isWorkstation ??= isWorkstation
    root.showHeader = !root.isWorkstation && !root.isApi
    if (isWorkstation === root.isWorkstation) return true
    void openPageAnew(navigation.href(state.name, params) ?? '/')
    return false
  })
}
