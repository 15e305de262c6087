/*
 * Answers the calls that save, duplicate and delete event series, list their communications and
 * report a trigger run. Handlers for an existing series first fetch it with managedSeries and
 * refuse when that finds nothing. Changes go straight into the stored object, so the occurrences
 * from before are set aside first and handed to tellOfChanges together with the new state.
 * Audiences and triggers are kept apart from the series and have to be saved, copied or removed
 * alongside it.
 */
import { copyAudience, saveAudience } from '../data/audiences'
import { addSeries, eventSeries, newOccurrence } from '../data/events'
import { tellOfChanges } from '../events/changedBookings'
import { bookOnlyTime, complaintAbout, entriesOf, lostBooking, withTimesOf } from '../events/save'
import { addUsualTriggers, communicationsOfSeries, ownerOf } from '../events/triggers'
import { managedSeries, managesEvents, notAvailable, whole } from '../events/view'
import { ok, refuse, type Answers } from '../server/answers'
import { editsOnRepeat } from '../server/drafts'
import { actingEmployerID, isStaff, realIndividual } from '../server/who'
import { copyTriggers, removeTriggers, reportTriggerRun } from '../shares/communications'
import { noAccess } from '../tables/table'
import { aheadFrom } from '../tools/dates'

// Only a series sent without an EventSeriesID is rewritten, by withTimesOf from `first` and what
// was sent. A save that names its series yields undefined here.
editsOnRepeat('Events\\EventSeriesSave', ({ eventSeries: sent }, first) =>
  sent.EventSeriesID ? { eventSeries: withTimesOf(first, sent) } : undefined,
)

export const answers: Answers = {
  'Events\\EventSeriesSave'({ eventSeries: sent, forceSave, canceledIDs = [] }, call) {
    if (!managesEvents(call)) return refuse(noAccess)
    const id = sent.EventSeriesIDLong || sent.EventSeriesID
    const stored = managedSeries(call, id)
    // An ID that finds nothing is refused, while no ID at all goes on and leads to a new series
    // below.
    if (id && !stored) return refuse(notAvailable)
    const isForced = forceSave && isStaff(call)
    // forceSave skips only the check for lost bookings, and only for staff; complaintAbout applies
    // to every save. A new series has no bookings to lose, so the second part is left out for it.
    const complaint = complaintAbout(sent, stored) ?? (stored && !isForced && lostBooking(sent, stored, canceledIDs))
    if (complaint) return refuse(complaint)

    const entries = entriesOf(sent, actingEmployerID(call), stored)
    // Has to be read before Object.assign writes into the same stored object, or the occurrences
    // from before could no longer be told from the new ones.
    const before = stored?.EventOccurrences ?? []
    const series = stored ? Object.assign(stored, entries) : addSeries({ ...entries, IsFree: false })
    bookOnlyTime(series)
    tellOfChanges(series, before)
    // Only for a new series, so that saving it again does not add the triggers a second time.
    if (!stored) addUsualTriggers(series)
    if (isStaff(call)) {
      // A new series starts with IsFree false whatever was sent, even by staff. It takes a staff
      // save of the stored series to set it here.
      if (stored) series.IsFree = !!sent.IsFree
      saveAudience('EventSeries', series.EventSeriesID, sent.cyberFilters)
    }
    return ok(whole(series, call))
  },

  'Events\\EventSeriesDuplicate'({ eventSeriesIDLong }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const series = managedSeries(call, eventSeriesIDLong)
    if (!series) return refuse(notAvailable)
    const InviteDate = aheadFrom(series.InviteDate)(series.InviteDate)
    const EventOccurrences = series.EventOccurrences.map(newOccurrence)
    // The keys after the spread win over the copied ones, so the copy gets its own name, date and
    // occurrences and starts with IsFree false.
    const copy = addSeries({ ...series, Name: `${series.Name} (copy)`, IsFree: false, InviteDate, EventOccurrences })
    copyAudience('EventSeries', series.EventSeriesID, copy.EventSeriesID)
    copyTriggers(ownerOf(series), ownerOf(copy))
    return ok(copy.EventSeriesIDLong)
  },

  'Events\\EventSeriesDelete'({ eventSeriesIDLong }, call) {
    const series = managedSeries(call, eventSeriesIDLong)
    if (!series) return refuse(notAvailable)
    // Removal leaves the object itself usable: it is still needed to report a series without
    // occurrences and to find the owner of the triggers.
    eventSeries.remove(series)
    tellOfChanges({ ...series, EventOccurrences: [] }, series.EventOccurrences)
    removeTriggers(ownerOf(series))
    return ok(undefined)
  },

  'Events\\AdminTriggersEventSeries'({ eventSeriesIDLong }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const series = managedSeries(call, eventSeriesIDLong)
    if (!series) return refuse(notAvailable)
    reportTriggerRun(realIndividual(call)!.Email, series.Name)
    return ok(undefined)
  },

  'Events\\EventCommunicationList'({ eventSeriesIDLong }, call) {
    const series = managedSeries(call, eventSeriesIDLong)
    return series ? ok(communicationsOfSeries(series, call.tz)) : refuse(notAvailable)
  },
}
