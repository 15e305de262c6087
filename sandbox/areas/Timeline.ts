import { ok, refuse, type Answers } from '../answers'
import { countBadge } from '../badges'
import { allRecords, recordsOf } from '../data/activityRecords'
import { remembered } from '../state'
import { individual } from '../who'

const newest = (records: { EmployeeActivityID: number }[]) => Math.max(0, ...records.map((each) => each.EmployeeActivityID))

/** The newest activity that each member has seen in the history, by EmployeeID; at first all there are. */
const seen = remembered(() => ({ atStart: newest(allRecords()), by: new Map<number, number>() }))

countBadge('app.timeline', (member) => {
  const last = seen.current.by.get(member.EmployeeID) ?? seen.current.atStart
  return recordsOf(member).filter((each) => each.EmployeeActivityID > last).length
})

export const timeline: Answers = {
  'Timeline\\GetEmpActivityHistoryAll': ({ limitActivityList }, call) => {
    const member = individual(call)!
    const records = recordsOf(member)
    if (!limitActivityList) seen.current.by.set(member.EmployeeID, newest(records))
    return ok(records.slice(limitActivityList ? -limitActivityList : 0))
  },

  'Timeline\\GetEmpActivityHistoryDetails': ({ empActivityID }, call) => {
    const activity = recordsOf(individual(call)!).find((each) => each.EmployeeActivityID === empActivityID)
    return activity ? ok(activity) : refuse('This activity is no longer on record.')
  },
}
