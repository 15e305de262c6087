import { onScopeDispose } from 'vue'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { uniqueArray } from '#app/Utility/lists'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { holdEntries, statesWithEntries } from '#framework/screens'
import { states } from '#framework/states'

async function mayLose(where: string) {
  const lasts = noteContext()
  return !!(await service('UI').Confirm(`What you have entered ${where} is not submitted and will be lost. Go on?`)) || !lasts()
}

navigation.mayLoseEntries = () => mayLose('here')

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

/** Asks before all screens end, and names those with entries, which may wait out of sight. */
export async function mayEndScreens() {
  const holding = statesWithEntries()
  const titles = holding.map((state) => states.get(state ?? '')?.record.pageTitle?.replace('Kestrova - ', ''))
  const named = uniqueArray(titles).map((title) => (title ? `in “${title}”` : 'here'))
  return !holding.length || mayLose(new Intl.ListFormat('en').format(named))
}

/** For an address of ours that has to load the page anew. */
export async function openPageAnew(address: string) {
  if (await mayEndScreens()) navigation.openPage(address)
}
