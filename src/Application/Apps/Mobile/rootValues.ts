import { is } from 'quasar'
import type { MobileUX } from '#app/Services/MobileUX/MobileUX'
import type { PageServ } from '#app/Services/MobileServices/PageServ'
import { utility } from '#app/Utility'
import { dateOf } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    PageServ?: PageServ
    MobileUX?: MobileUX
    Utility?: typeof utility
    dateOf?: typeof dateOf
    Math?: Pick<Math, 'round' | 'floor'>
    frameworkUtils?: { equals(one: unknown, other: unknown): boolean }
    /** The window was narrow when the app started. */
    isSmallWidth?: boolean
    isWorkstation?: boolean
    isPublicApp?: boolean
    isApi?: boolean
    /** The help panel of the current screen. */
    topHelpPanelID?: string | null
    ShowHelp?: (panelIDs?: string, extraDictionary?: Record<string, unknown>) => void
    CloseHelp?: () => void
    /** The one open group of an accordion. */
    shownGroup?: unknown
    toggleGroup?: (group: unknown) => void
    isGroupShown?: (group: unknown) => boolean
    /** Lets whatever measures itself look again, once content has come or gone. */
    ScrollContentResize?: () => void
  }
}

/** What every screen and template of the phone reads from the root level. */
export function installRootValues() {
  Object.assign(root, {
    ShowKestrovaAdminTools: false,
    topHelpPanelID: null,
    PageServ: service('PageServ'),
    MobileUX: service('MobileUX'),

    isMobileApp: true,
    isSmallWidth: window.innerWidth < 400,
    isWorkstation: false,
    isPublicApp: false,
    isApi: false,

    toggleGroup: (group: unknown) => (root.shownGroup = root.shownGroup === group ? null : group),
    isGroupShown: (group: unknown) => root.shownGroup === group,
    ScrollContentResize: () => window.dispatchEvent(new Event('resize')),

    dateOf,
    Math: { round: Math.round, floor: Math.floor },
    Utility: utility,
    frameworkUtils: { equals: is.deepEqual },
  })
}
