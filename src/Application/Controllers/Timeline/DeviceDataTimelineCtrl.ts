/*
 * Builds three grids of a member's routines, activities and sleeps, and lets staff schedule an
 * import for a span of days. The two dates start empty and are read only once the import has been
 * confirmed.
 */
import { shallowReactive } from 'vue'
import { asText } from '#app/Services/UIKit/asText'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { serverDay } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { memberGrid } from './memberGrid'

/**
 * A date left empty goes to the server as an empty string, not as null.
 */
const asSent = (date: Date | null) => (date ? serverDay(date) : '')

/** For staff: what the sync engine holds of the member, and an import of more. */
export default function DeviceDataTimelineCtrl() {
  const screen = shallowReactive({
    TandrelRoutinesGrid: memberGrid('CRUD\\TandrelRoutines', { newestBy: 'Date' }),
    TandrelActivitiesGrid: memberGrid('CRUD\\TandrelActivities', {
      newestBy: 'StartTime',
      numbers: ['SourceActivityTypeID', 'ActivityTypeID', 'Distance', 'Calories'],
    }),
    TandrelSleepsGrid: memberGrid('CRUD\\TandrelSleeps', { newestBy: 'Date' }),
    startDate: null as Date | null,
    endDate: null as Date | null,
    AdminActivitySync,
  })
  return screen

  // Declining ends this before any call is made. The alert follows only a successful reply and
  // names the email of RealIndividual, not of Individual.
  async function AdminActivitySync() {
    if (!(await service('UI').Confirm('Are you sure you want to import data?', 'Admin Tandrel'))) return
    const reply = await maskedCall('Timeline\\AdminActivitySync', { startDate: asSent(screen.startDate), endDate: asSent(screen.endDate) })
    const email = asText(root.RootData?.RealIndividual?.Email ?? '')
    if (reply?.success) service('UI').ShowAlert(`Your Tandrel has been scheduled. You will receive an email at ${email} once it's done.`)
  }
}
