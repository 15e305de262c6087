import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { holdEntries, someScreenHoldsEntries } from '#framework/screens'

navigation.mayLoseEntries = async () => {
  const lasts = noteContext()
  return !!(await service('UI').Confirm('What you have entered here is not submitted and will be lost. Go on?')) || !lasts()
}

/**
 * In the set-up of a screen or of a part, for what would be a pity to type again. A screen that stays alive keeps it, and isn't
 * dropped for newer ones; one that would end asks first. Entries of somebody who has signed out since count no more.
 */
export function keepEntries(hasEntries: () => boolean, options?: { passedOn?: boolean }) {
  const lasts = noteContext()
  holdEntries(() => lasts() && hasEntries(), options)
}

/** Asks before all screens end, those that wait included. */
export const mayEndScreens = async () => !someScreenHoldsEntries() || navigation.mayLoseEntries()

/** For an address of ours that has to load the page anew. */
export async function openPageAnew(address: string) {
  if (await mayEndScreens()) navigation.openPage(address)
}
