import { onScopeDispose } from 'vue'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { allSaved, isSaving } from '#app/Services/MobileUnifyAPI/saving'
import { uniqueArray } from '#app/Utility/lists'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { holdEntries, someScreenHoldsEntries, statesWithEntries } from '#framework/screens'
import { states } from '#framework/states'
import { inShell } from '#platform/facility'

const unsubmitted = (where: string) => `What you have entered ${where} is not submitted and will be lost.`

async function mayLose(...what: string[]) {
  const lasts = noteContext()
  return !!(await service('UI').Confirm([...what, 'Go on?'].join(' '))) || !lasts()
}

navigation.mayLoseEntries = () => mayLose(unsubmitted('here'))
// In the shell there is no tab, and an embedded page isn't to hold up the one around it.
navigation.holdsPage = () => !inShell() && Environment.purpose !== 'api' && (isSaving() || someScreenHoldsEntries())

/**
 * In the set-up of a screen or of a part, for what would be a pity to type again. A screen that stays alive keeps it, and isn't
 * dropped for newer ones; one that would end asks first. Entries of somebody who has signed out since count no more.
 */
export function keepEntries(hasEntries: () => boolean, options?: { passedOn?: boolean }) {
  const lasts = noteContext()
  holdEntries(() => lasts() && hasEntries(), options)
}

/** By the paths of their screens. */
const left = new Map<string, { lasts: () => boolean; entries: unknown }>()

/**
 * For a few values in a screen that isn't kept, which are worth no question: gives them back to whoever comes back to it.
 * `entries` names them when the screen ends.
 */
export function entriesLeft<Entries>(entries: () => Entries | undefined): Entries | undefined {
  const { path, cameBack } = navigation.current
  const lasts = noteContext()
  const found = left.get(path)
  left.delete(path)
  onScopeDispose(() => {
    const typed = lasts() ? entries() : undefined
    if (typed) left.set(path, { lasts, entries: typed })
  })
  return cameBack && found?.lasts() ? (found.entries as Entries) : undefined
}

/** A document on a slow connection may take minutes. */
const patience = 10_000

/** Whether all that was sent has arrived, also the row whose typing has ended with the last click. */
async function hasArrived() {
  await new Promise((resolve) => setTimeout(resolve))
  if (!isSaving()) return true
  const late = new Promise<false>((resolve) => setTimeout(() => resolve(false), patience))
  return service('UI').masked(() => Promise.race([allSaved(), late]), 'Saving...')
}

/** Before all screens end: waits for what is on its way, and asks if that doesn't arrive, or if screens hold entries. These may be out of sight. */
export async function mayEndScreens() {
  const unsure = (await hasArrived()) ? [] : ['What you sent last may not have been saved.']
  const holding = statesWithEntries()
  const titles = holding.map((state) => states.get(state ?? '')?.record.pageTitle?.replace('Kestrova - ', ''))
  const named = uniqueArray(titles).map((title) => (title ? `in “${title}”` : 'here'))
  const unsent = holding.length ? [unsubmitted(new Intl.ListFormat('en').format(named))] : []
  const what = [...unsure, ...unsent]
  return !what.length || mayLose(...what)
}

/** For an address that the app can't show without ending all its screens: another party's page, or one of ours. */
export async function openPageAnew(address: string) {
  if (await mayEndScreens()) navigation.openPage(address)
}
