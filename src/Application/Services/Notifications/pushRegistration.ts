import type { PushData } from '#contract/MobileApp'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { localNotifications } from '#platform/local-notifications'
import { pushNotifications } from '#platform/push-notifications'
import { takeToken } from './deviceRegistration'
import { routeTap } from './tapRouting'
import { addActivityToday } from './addActivityToday'
import { waitFor } from './waitFor'

export function registerActionTypes() {
  localNotifications
    .registerActionTypes([
      {
        id: 'AddActivityTodayActions',
        actions: [
          { id: 'addactivitytoday', title: 'Yes', foreground: true },
          { id: 'dismiss', title: 'Dismiss', destructive: true, foreground: false },
        ],
      },
    ])
    .catch((error: unknown) => utility.Error(error))
}

/** Asks to show notifications, and listens to them; not for staff who act as a member. */
export async function TryRegister() {
  listenToTaps()
  await waitFor(() => root.RootData?.Individual, 5000)
  if (root.RootData!.Individual!.SpoofedByAdmin) return
  listen()
  try {
    if (await pushNotifications.requestPermission()) await pushNotifications.register()
  } catch (error) {
    utility.Error(error)
  }
}

const onTheWayIn = ['', 'app.login', 'app.logout', 'app.tosprivacy', 'app.needsconfirmation']

/** The way in ends on the dashboard, which would take the place of a screen opened before. */
const hasComeIn = () => root.RootData?.Individual && !onTheWayIn.includes(navigation.current.name)

let hearsTaps = false

/** From the start on, so that a tap counts for whom it was meant, also when somebody else signs in before it leads on. */
function listenToTaps() {
  if (hearsTaps) return
  hearsTaps = true
  pushNotifications.onAction(async (tap) => {
    const isSameMember = noteContext()
    await waitFor(hasComeIn, 2000)
    if (!root.RootData?.Individual?.SpoofedByAdmin) routeTap(tap, isSameMember)
  })
}

let listening = false

function listen() {
  if (listening) return
  listening = true
  pushNotifications.onRegistration((token) => void takeToken(token))
  pushNotifications.onRegistrationError((error) => utility.Error(error))
  localNotifications.onAction(({ actionId, notification }) => {
    if (actionId === 'addactivitytoday') addActivityToday((notification.extra ?? {}) as PushData)
  })
}
