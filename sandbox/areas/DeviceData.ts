/*
 * Shows staff a member's device-reported activities in the raw form of three tables, and answers
 * the request for an activity import with a mail. Records pass from recordsOf through a filter by
 * type and raw into rowsOf; ofMember then builds one table per entry of rowsOf. Each read starts
 * from the member acted as, so the rows follow that choice.
 */
import dayjs from 'dayjs'
import { memberTables, type MemberRow } from '#contract/DeviceData'
import type { Individual } from '#contract/Menu'
import { ok, refuse, type Answers } from '../server/answers'
import { recordsOf, type ActivityRecord } from '../data/activityRecords'
import { sendMail } from '../shares/mails'
import { table } from '../tables/table'
import { individual, isStaff, realIndividual } from '../server/who'

/** An activity as the sync engine took it in: metres and seconds. */
const raw = (record: ActivityRecord): MemberRow => ({
  ...record,
  ID: record.EmployeeActivityID,
  RemoteID: `r-${record.EmployeeActivityID}`,
  SourceActivityTypeID: 100 + record.ActivityTypeID,
  SourceService: record.Sources?.[0],
  ServiceID: 1,
  AppID: 1,
  TrackerID: record.EmployeeID,
  DeviceRecorded: true,
  Offset: 0,
  ElevationChange: 0,
  Date: record.ActivityDate.slice(0, 10),
  StartTime: record.ActivityDate,
  EndTime: dayjs(record.ActivityDate).add(record.TotalDuration, 'second').format('YYYY-MM-DD HH:mm:ss'),
  Distance: Math.round((record.TotalMiles ?? 0) * 1609.344),
  Calories: record.TotalCalories,
  Steps: record.TotalSteps,
  Duration: record.TotalDuration,
})

/**
 * Takes the type test first and the member later, so each table can fix its kind of record once.
 * Records not reported by a device are dropped before raw turns, for instance, 3 miles into 4828
 * metres.
 */
const synced = (is: (type: string) => boolean) => (member: Individual) =>
  recordsOf(member)
    .filter((each) => each.IsDeviceReported && is(each.ActivityTypeName))
    .map(raw)

const rowsOf = {
  'CRUD\\TandrelRoutines': synced((type) => type === 'Steps'),
  'CRUD\\TandrelActivities': synced((type) => type !== 'Steps' && type !== 'Sleep'),
  'CRUD\\TandrelSleeps': synced((type) => type === 'Sleep'),
}

/** Only the rows of the member acted as, whatever filter is sent, and only the table's columns. */
function ofMember(name: keyof typeof rowsOf) {
  const columns = ['EmployeeID', ...memberTables[name]] as const
  return table(name, {
    columns: Object.fromEntries(columns.map((column) => [column, 'text'])),
    mayRead: isStaff,
    // A value the record lacks becomes null, so each row has the same columns.
    rows: (call) =>
      rowsOf[name](individual(call)!).map((row) => Object.fromEntries(columns.map((column) => [column, row[column] ?? null]))),
  })
}

export const answers: Answers = {
  ...Object.assign({}, ...(Object.keys(rowsOf) as (keyof typeof rowsOf)[]).map(ofMember)),

  'Timeline\\AdminActivitySync': ({ startDate, endDate }, call) => {
    if (!isStaff(call)) return refuse('You may not import data.')
    // Dates of the form YYYY-MM-DD sort as text in order of time, so a plain comparison does; the
    // same day for both is allowed.
    if (![startDate, endDate].every((each) => /^\d{4}-\d\d-\d\d$/.test(each)) || startDate > endDate)
      return refuse('Please choose a start date, and an end date from then on.')
    const text = `The import for ${individual(call)!.FullName} from ${startDate} to ${endDate} is done.`
    // The mail goes to the person really signed in, while its text names the member acted as.
    sendMail({ to: realIndividual(call)!.Email!, subject: 'Your Tandrel import', text })
    return ok()
  },
}
