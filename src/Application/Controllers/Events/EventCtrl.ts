import { nextTick } from 'vue'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { unanswered } from '#app/Services/UIKit/maskedCall'
import type { ParamsOf } from '#contract/endpoints'
import type { ReservationState } from '#contract/Events'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import CommonEventCtrl from './CommonEventCtrl'
import { begunRuns } from './series'

/** One series as a member sees it: registering, and reserving its times. */
export default function EventCtrl() {
  const screen = CommonEventCtrl()
  const { eventSeriesIDLong } = screen
  const showList = (replace: boolean) => navigation.go('app.events', { completed: true }, { reload: true, replace })
  if (!eventSeriesIDLong) void showList(true)

  /** Once the server has agreed, the mask stays for `linger` milliseconds more. */
  async function write<Name extends 'Events\\EventSeriesRegister' | 'Events\\EventOccurrenceReserve'>(
    endpoint: Name,
    params: ParamsOf<Name>,
    linger = 0,
  ) {
    const lasts = noteContext()
    screen.loading = true
    const reply = await service('UI').masked(async () => {
      const reply = await requestAside(endpoint, params)
      // Also after a refusal, which shows that what we have is old.
      broadcast('eventsChanged')
      if (!reply?.success || !reply.payload) return reply
      screen.processEventPayload(reply.payload)
      await new Promise((resolve) => setTimeout(resolve, linger))
      return reply
    })
    screen.loading = false
    // A refused time stays in its table, where the member picks another one.
    const isOld = !reply || (!reply.success && !screen.vm.pendingOccurrenceID)
    if (isOld && lasts()) void screen.refresh()
    screen.vm.pendingOccurrenceID = null
    if (reply?.success && isWithinLimit()) screen.vm.changeAppointment = false
    // The time has the focus again by then, and gets it back from the alert.
    await nextTick()
    if (!reply?.success && lasts()) service('UI').ShowAlert(reply ? reply.message : unanswered())
  }

  function isWithinLimit() {
    const { EventSeriesRegistrants = [], MaxOccurrencesPerEmployee } = screen.eventSeries!
    return (
      EventSeriesRegistrants.filter((each) => each.EmployeeID === root.RootData?.Individual?.EmployeeID).length <=
      (MaxOccurrencesPerEmployee ?? 0)
    )
  }

  return Object.assign(screen, {
    /** The screen is the first of its history. */
    NoBack: stateParams<{ noback: string }>().noback === 'true',

    async EventSeriesRegister(eventSeriesIDLong: string) {
      if (!screen.loading) await write('Events\\EventSeriesRegister', { eventSeriesIDLong }, 1000)
    },

    async EventOccurrenceReserve(eventOccurrenceIDLong: string, reservationState: ReservationState) {
      if (!screen.loading) await write('Events\\EventOccurrenceReserve', { eventOccurrenceIDLong, reservationState })
    },

    EventEdit: () => navigation.go('app.events.edit', { eventSeriesIDLong }),
    /** The record with which a wizard was begun leads back there, though it may have been corrected since. */
    runAgain() {
      const begun = [...begunRuns].find((each) => each.of.EventSeriesIDLong === eventSeriesIDLong && each.isEdited())
      return navigation.go('app.events.create', { eventSeries: begun?.of ?? screen.stored })
    },
    EventShowCompleted: () => showList(false),
  })
}
