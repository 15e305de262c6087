/*
 * Loads the activity types that the member may report and turns them into the entries of a
 * floating add button. SetupFAB fetches them, buttonsFor picks and limits the entries, and
 * showButton swaps the old button for the new one. Set-ups may overlap, so after each wait a run
 * checks that it is still the latest and that the context has not changed. root.FAB holds the
 * current button, or null after its removal.
 */
import { roundAdd, roundMoreHoriz } from '@quasar/extras/material-icons-round'
import type { IPAT } from '#contract/AddActivity'
import type { StateName } from '#contract/states'
import { service } from '#framework/modules'
import { navigation, type Params } from '#framework/navigation'
import { root } from '#framework/root'
import { availableActivitiesAside, ofToday, reportableTypes } from '#app/Controllers/AddActivity/availableActivities'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { createFloatingButton } from '#app/Services/UIKit/floating-buttons'
import type { FloatingButton } from '#app/Services/UIKit/UI'

/** An entry of the button: an activity type that the member may report now, or "More". */
export interface IPATButton {
  /**
   * The type's id, or 0 for "More".
   */
  activitytypeid: number
  label: string
  image?: string
  icon?: string
  autosync?: boolean
  onClick: () => void
}

declare module '#framework/root' {
  interface Root {
    IPATButtons?: IPATButton[]
    /** The add button over the current screen. */
    FAB?: FloatingButton | null
  }
}

/**
 * "More" counts towards this limit.
 */
const mostEntries = 6
/**
 * Matches the words anywhere in the path, so /rewards-mall has the button and /my-account has
 * none.
 */
const isPageWithButton = () => /dashboard|timeline|rewards|challenge|event|surveys|requirement|goal/.test(navigation.current.path)

/**
 * Number of the newest set-up. A run that finds a higher number here than its own has been
 * overtaken.
 */
let latestRun = 0

/** Puts the add button over the screens where members look for something to do. */
export async function SetupFAB() {
  const run = ++latestRun
  const lasts = noteContext()
  // Not only with the reply, which may never come.
  if (!isPageWithButton()) removeButton()
  const reply = await availableActivitiesAside()
  if (!reply?.success) return
  root.IPATButtons = buttonsFor(reply.payload?.ipats ?? [])
  const isLatest = () => run === latestRun && lasts()
  if (isLatest()) await showButton(root.IPATButtons, isLatest)
  // Overtaken runs come here too: each set-up with a successful reply takes down one mask, whether
  // or not it placed a button.
  service('UI').HideMask()
}

async function showButton(entries: IPATButton[], isLatest: () => boolean) {
  // The path is read again because the member may have moved to another page during the request.
  if (!entries.length || !isPageWithButton()) return removeButton()
  if (root.FAB?.visible) await root.FAB.hide()
  // Hiding takes time, in which a newer set-up or a log-out may have come. Without this second
  // check a stale button would appear.
  if (!isLatest()) return
  root.FAB?.remove()
  root.FAB = createFloatingButton({ icon: roundAdd, color: 'var(--accent)', label: 'Add activity', entries })
}

function removeButton() {
  root.FAB?.remove()
  root.FAB = null
}

/**
 * Repeated types are dropped before the hidden ones are filtered out, so a type whose first entry
 * is hidden is not offered. Seven types give "More" and the first five.
 */
export function buttonsFor(ipats: IPAT[]): IPATButton[] {
  const buttons = reportableTypes(ofToday(ipats))
    .filter((ipat) => !ipat.HideFromAddActivity && !ipat.HideFromEmployee)
    .map(({ ActivityTypeID, Type, ImageUrl, AutoSyncing }): IPATButton => ({
      activitytypeid: ActivityTypeID,
      label: Type,
      image: ImageUrl,
      autosync: AutoSyncing,
      onClick: open('app.addactivitymethod', { activitytypeid: ActivityTypeID }),
    }))
  if (buttons.length <= mostEntries) return buttons
  const more: IPATButton = { activitytypeid: 0, label: 'More', icon: roundMoreHoriz, onClick: open('app.addactivity') }
  return [more, ...buttons.slice(0, mostEntries - 1)]
}

/**
 * Returns the handler and does not navigate yet, so each entry keeps its own state and parameters.
 */
const open = (state: StateName, params?: Params) => () => void navigation.go(state, params, { reload: true })
