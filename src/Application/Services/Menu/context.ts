import { may } from '#app/Utility/may'
import type { MenuGroup, MenuItem, RootData } from '#contract/Menu'
import { storeBrand } from '#app/Services/Branding/storedBrand'
import { firstHold } from '#app/Services/MobileUX/holds'
import { formatDate } from '#framework/dates'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { settings } from '#settings'
import { installBadges } from './badges'

declare module '#framework/root' {
  interface Root {
    /** The signed-in context; an empty record after a log-out, so test for its `Individual`. */
    RootData?: Partial<RootData>
    menu?: MenuGroup[]
    /** The member's own menu (phone). */
    menuIndividual?: MenuGroup
    /** The icon of the entry for reporting activities (phone). */
    menuActivityIcon?: string
    /** Why the account was closed; the sign-in box shows it once. */
    loginErrorMsg?: string
    BiometricSVG?: string
    FeedbackSVG?: string
    /** Whether the staff's own controls show. What staff may do is for the server to decide. */
    ShowKestrovaAdminTools?: boolean
  }
}

declare module '#framework/events' {
  interface Events {
    /** The context has been loaded or loaded again. */
    rootDataReady: []
  }
}

/** Makes a reply to "Menu" the signed-in context, and tells every screen. */
export function takeContext(payload: RootData) {
  if (Environment.purpose === 'mobile') mergeContext(payload)
  else root.RootData = payload
  root.BiometricSVG = `${settings.contentOrigin}/biometrics/biometrics.svg`
  root.FeedbackSVG = `${settings.contentOrigin}/workstation_icons/feedback.svg`
  root.menu = payload.menu
  installBadges()
  if (Environment.purpose === 'mobile') setUpMemberMenu()
  else root.ShowKestrovaAdminTools = staffToolsShow()
  broadcast('rootDataReady')
}

function mergeContext(payload: RootData) {
  root.RootData = Object.assign(root.RootData ?? {}, payload)
  // The sign-in screen knew no member yet, and so perhaps another brand.
  if (payload.Branding) void storeBrand(payload.Branding)
  delete root.loginErrorMsg
  if (payload.RealIndividual?.EligibleAndActive === false) {
    const closed = formatDate(payload.RealIndividual.EligibilityEnd, 'MMMM Do YYYY')
    const organization = root.RootData.Organization?.Organization
    root.loginErrorMsg = `Your account is no longer active. It was closed on ${closed}. Please contact your benefits administrator at ${organization} regarding eligibility.`
  }
}

function setUpMemberMenu() {
  for (const group of root.menu ?? []) {
    if (group.MenuType !== 'activeindividual') continue
    group.items.forEach(completeIcon)
    root.menuIndividual = group
    askForWhatIsMissing()
  }
}

function completeIcon(item: MenuItem) {
  item.IconUrl = `${root.APIServerDomain ?? settings.apiOrigin}${item.IconUrl}`
  if (item.StateName === 'app.addactivity') root.menuActivityIcon = item.IconUrl
}

/** A member who still has to give details, to agree or to confirm gets no further than the screen for it. */
function askForWhatIsMissing() {
  const hold = firstHold(navigation.current.name)
  if (!hold) return
  navigation.startAnew({ disableAnimate: true })
  service('MiniCache').Flush()
  void navigation.go(hold, {}, { reload: true })
}

export const mayUseStaffTools = () => may('signedIn', 'kestrova-admin-tools')

/** Whether the staff's own controls show. What staff may do is for the server to decide. */
export const staffToolsShow = () => mayUseStaffTools() && !!service('KvCookies').get('kvsuperadmin')
