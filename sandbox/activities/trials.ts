import { recordedBy } from '../data/activityRecords'
import { changeEnvelope, envelopes, isWaiting } from '../data/envelopes'
import { membersOf } from '../data/people'
import { dayOf, type Person } from '../data/person'
import { openingOf, statusEntries } from '../data/statuses'
import { allAtOnce, deleteRecord } from '../plans/reckoning'
import { remembered } from '../server/state'
import { day, inZone, moment } from '../tools/dates'

const lastLook = remembered(() => ({ at: moment(0) }))

/**
 * No timer runs: what a go-live clears goes before anybody looks or changes something, each member's on the morning of the first day by
 * their own clock. A go-live whose day was over by the last look clears nothing any more, whatever has become of its entry since.
 */
export function clearTrials() {
  const { at } = lastLook.current
  lastLook.current.at = moment(0)
  // Somewhere it is tomorrow already, and somewhere still yesterday.
  const isDue = (StatusStart: string) => StatusStart <= day(1) && StatusStart >= inZone(at, 'Etc/GMT+12').slice(0, 10)
  const EmployerIDs = statusEntries.current.flatMap((each) => (each.ClearHistory && isDue(each.StatusStart) ? each.EmployerID : []))
  for (const member of EmployerIDs.flatMap(membersOf)) {
    const opening = openingOf(member.EmployerID, dayOf(member))
    if (opening?.ClearHistory && opening.StatusStart >= inZone(at, member.TimeZone).slice(0, 10)) clearBefore(opening.StatusStart, member)
  }
}

/** What was paid stays, and so does a check-in that still runs. */
function clearBefore(firstDay: string, { EmployeeID, TimeZone }: Person) {
  const isTrial = ({ DateAdded }: { DateAdded: string }) => inZone(DateAdded, TimeZone) < firstDay
  // Whoever flies back over the date line that day has recorded the first day's on the day before.
  const trials = recordedBy(EmployeeID).filter((each) => each.Unpaid && each.IsCompleted && isTrial(each) && each.ActivityDate < firstDay)
  if (trials.length) allAtOnce(() => trials.forEach(deleteRecord))
  for (const each of envelopes.current)
    if (each.EmployeeID === EmployeeID && isWaiting(each) && isTrial(each)) changeEnvelope(each, { IsDeleted: true })
}
