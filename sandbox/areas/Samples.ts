/*
 * Gives staff a table of web events, a way to save plans and a search for people by name. Each
 * answer checks for staff itself; the table does so through mayRead.
 */
import { ok, refuse, type Answers } from '../server/answers'
import { people } from '../data/people'
import { planByID } from '../data/plans'
import { planComplaint, savePlan } from '../plans/save'
import { webEvents } from '../data/webEvents'
import { noAccess, table } from '../tables/table'
import { mentions } from '../tools/mentions'
import { isStaff } from '../server/who'

export const answers: Answers = {
  ...table('CRUD\\EmployeeWebEvents', {
    columns: {
      EmployeeWebEventID: 'key',
      EmployeeID: 'number',
      EventType: 'text',
      EmployeeMobileDeviceID: 'number',
      EmployeeWebDeviceID: 'number',
      DateModified: 'stamp',
      DateAdded: 'stamp',
    },
    mayRead: isStaff,
    rows: webEvents,
  }),

  'Samples\\SavePlan'({ planID, plan }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    // The plan is checked against the stored one with the same ID first, and savePlan runs only
    // without a complaint.
    const complaint = planComplaint(plan, planByID(planID), call)
    return complaint ? refuse(complaint) : ok(savePlan(plan, planByID(planID), call))
  },

  'Samples\\FindPeople'({ searchText }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    // Each word is looked up by itself, so "Holm Cleo" can find "Cleo Holm". At most 20 people are
    // returned.
    const found = people.current.filter(({ FullName }) => searchText.split(' ').every((word) => mentions(word, FullName)))
    return ok(found.slice(0, 20).map(({ EmployeeID, FullName }) => ({ EmployeeID, FullName })))
  },
}
