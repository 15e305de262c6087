import type { EndpointName } from '#contract/endpoints'
import { forgetActedAs } from '#app/Controllers/MobileApp/forgetActedAs'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { someScreenHoldsEntries } from '#framework/screens'
import { endContext } from './context'
import { startAnew } from './person'
import { savesEntries } from './saving'

const refused = 'You may no longer act for this customer.'

/** Whoever stays with what they have typed is asked again on the next screen. */
let asked = false
forTheRun(() => on('viewEnter', () => void (asked = false)))

/** The person signed in may no longer act for whom this page shows: it starts again for themselves. A refused save speaks for itself. */
export async function endActing(endpoint: EndpointName, given: object) {
  if (asked || savesEntries(endpoint, given)) return
  asked = true
  const hasEntries = someScreenHoldsEntries()
  const question = `${refused} The page has to start again, and what you have entered will be lost. Go on?`
  if (hasEntries && !(await service('UI').Confirm(question))) return
  forgetActedAs()
  if (!hasEntries) return startAnew(`${refused} The page will start again for your own organization.`)
  endContext()
  navigation.openPage('/')
}
