/*
 * Asks the server for the identifiers of the chosen person, stores them as cookies and moves the
 * app over to that context. On mobile the app is opened anew at its root; elsewhere enterContext
 * reloads in place, and the former cookies return if it fails. Nothing is stored until the server
 * has agreed.
 */
import type { ActAsChoice } from '#contract/ActAs'
import { mayEndScreens } from '#app/Services/Forms/keepEntries'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { enterContext } from './context'

const names = ['ai', 'ao', 'ap'] as const
type ActAsCookies = Partial<Record<(typeof names)[number], string>>

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Acts as somebody else from here on, or with the person signed in as oneself again. A refusal changes nothing. */
export async function actAs(choice: ActAsChoice) {
  // Asked before anything else, since the change ends screens that may hold entries.
  if (!(await mayEndScreens())) return
  service('MiniCache').Flush()
  const reply = await service('UI').masked(async () => {
    const reply = await maskedCall('Spoof', choice, { mask: false, quiet: true })
    if (reply?.success && reply.payload) {
      const { EncryptedEmployeeId: ai, EncryptedOrganizationId: ao, EncryptedPartnerId: ap } = reply.payload
      await changeTo({ ai, ao, ap })
    }
    return reply
  })
  if (reply && !reply.success) service('UI').ShowAlert(reply.message)
}

async function changeTo(cookies: ActAsCookies) {
  // A copy, taken before keep overwrites the cookies, so that there is something to go back to.
  const before = { ...service('KvCookies').getAll() }
  await keep(cookies)
  if (Environment.purpose === 'mobile') {
    // Only this branch begins the context by hand; enterContext does so itself.
    beginContext()
    // The store needs a moment before the app may go.
    await wait(1000)
    navigation.openPage('/')
  } else if (!(await enterContext())) {
    await keep(before)
  }
}

async function keep(cookies: ActAsCookies) {
  const store = service('KvCookies')
  for (const name of names) {
    // A name without a value is removed, so a reply with only ai leaves no ao or ap of the choice
    // before.
    if (cookies[name]) store.put(name, cookies[name])
    else store.remove(name)
  }
  await store.loadFromStorage()
}
