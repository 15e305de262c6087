/*
 * Leads an organisation from set-up to its go-live, by tasks that its admins complete and by the
 * day on which it becomes active. Scheduling that day completes the go-live task, drops an
 * activation planned earlier and adds a new status entry. Staff also edit tasks and statuses
 * directly through two tables limited to the organisation acted for. Completions are signed with
 * the name of the real person, even when that person acts as somebody else.
 */
import type { ImplementationTask } from '#contract/Implementation'
import { forAdmins } from '../billing/checks'
import { constants } from '../data/constants'
import { complete, implementationTasks, tasksOf } from '../data/implementation'
import { activeGroupsOf } from '../data/organizations'
import { addStatus, isLive, statusEntries } from '../data/statuses'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, actingOrganization, isStaff, realIndividual } from '../server/who'
import { ownOrganization, table } from '../tables/table'
import { day, isDay, todayIn } from '../tools/dates'

const { Active } = constants.OrganizationStatus

const isGoLive = (task: ImplementationTask) => task.AutoCompleteAction === constants.ImplementationTask.AutoCompleteGoLive

/**
 * Returns the reason for refusing, or undefined when the day is fine. Staff may choose today,
 * others start with tomorrow, both by the caller's time zone. Days are compared as strings, so
 * isDay and todayIn must keep to one form that sorts by calendar.
 */
function dateRefusal(date: string, call: Call) {
  if (!isDay(date)) return 'GoLiveDate is required.'
  const today = todayIn(call.tz)
  if (isStaff(call)) return date < today ? 'The go-live can not lie in the past.' : undefined
  if (date <= today) return 'The earliest day for a go-live is tomorrow.'
}

const keptByStaff = { mayRead: isStaff, mayWrite: isStaff }

export const answers: Answers = {
  ...forAdmins({
    'Implementation\\GetTasks': (_, call) => ok(tasksOf(actingEmployerID(call))),

    'Implementation\\CompleteTask'({ implementationTaskID }, call) {
      // Searching among the organisation's own tasks makes an ID from another organisation look
      // like a task that is gone.
      const task = tasksOf(actingEmployerID(call)).find((each) => each.ImplementationTaskID === implementationTaskID)
      if (!task) return refuse('This task no longer exists.')
      // This stands before the check for staff, so they can not complete the go-live task by hand
      // here either.
      if (isGoLive(task)) return refuse('This task completes itself when the go-live is scheduled.')
      if (!task.UserCompletable && !isStaff(call)) return refuse('Only our staff can complete this task.')
      // A repeated request succeeds without calling complete again, which keeps the first name and
      // date. It must come before the next check, as a completed task is not available either.
      if (task.Status === 'Completed') return ok()
      if (task.Status !== 'Available') return refuse('This task can not be done yet.')
      complete(task, realIndividual(call)!.FullName)
      return ok()
    },

    'Implementation\\SetGoLive'({ goliveDate, clearHistory }, call) {
      const organization = actingOrganization(call)
      const { EmployerID } = organization
      // Once live, an organisation can not be scheduled again here. Nothing has been changed up to
      // the last refusal below.
      if (isLive(EmployerID)) return refuse('This organization is already live.')
      const refusal = dateRefusal(goliveDate, call)
      if (refusal) return refuse(refusal)

      // Tasks completed by an earlier scheduling are left out, so moving the day does not sign
      // them anew.
      const open = tasksOf(EmployerID).filter((each) => isGoLive(each) && each.Status !== 'Completed')
      for (const task of open) complete(task, realIndividual(call)!.FullName)
      // Takes out activations that still lie ahead, so moving a go-live from day 3 to day 9 leaves
      // day 9 alone. The filter builds a separate array, so removing entries in the loop skips
      // none.
      const scheduled = statusEntries.current.filter(
        (each) => each.EmployerID === EmployerID && each.Status === Active && each.StatusStart > day(0),
      )
      for (const entry of scheduled) statusEntries.remove(entry)
      // History is cleared only if an active group allows the benefit and the request says exactly
      // true; a missing flag counts as no.
      const hasRewards = activeGroupsOf(organization).some((each) => each.AllowBenefit)
      addStatus(EmployerID, { Status: Active, StatusStart: goliveDate, ClearHistory: hasRewards && clearHistory === true })
      return ok()
    },
  }),

  ...table('CRUD\\ImplementationTasks', {
    ...keptByStaff,
    rows: (call) => tasksOf(actingEmployerID(call)),
    save(row, call, before) {
      // This must be read before the assignment below, which writes the new status into the very
      // object that before refers to.
      const isReopened = before?.Status === 'Completed' && row.Status !== 'Completed'
      const task = before ? Object.assign(before, row) : implementationTasks.add(row)
      if (isReopened) Object.assign(task, { CompletionDate: null, CompletedByText: '' })
      // Setting a task to completed without a date signs it now. A completed task that is merely
      // edited keeps its date and name.
      if (task.Status === 'Completed' && !task.CompletionDate) complete(task, realIndividual(call)!.FullName)
      return task
    },
    remove: (row) => implementationTasks.remove(row),
    scope: ownOrganization,
    columns: {
      ImplementationTaskID: 'key',
      EmployerID: 'shown',
      Category: 'text',
      Status: 'text',
      SortOrder: 'number',
      Text: 'text',
      Subtext: 'text',
      CompletionDate: 'date',
      CompletedByText: 'text',
      UserCompletable: 'flag',
      AutoCompleteAction: 'text',
    },
    defaults: () => ({ Status: 'Available' }),
    required: ['Category', 'Status', 'Text'],
  }),

  ...table('CRUD\\OrganizationStatuses', {
    ...keptByStaff,
    stored: statusEntries,
    scope: ownOrganization,
    columns: { OrganizationStatusID: 'key', EmployerID: 'shown', Status: 'text', StatusStart: 'date', ClearHistory: 'flag' },
    required: ['Status', 'StatusStart'],
    // Clearing the history can be asked for only until the organisation is live. The day must come
    // without a time because statuses are compared by day.
    complaint({ Status, StatusStart, ClearHistory }, call) {
      if (!Object.values(constants.OrganizationStatus).includes(Status)) return 'There is no such status.'
      if (!isDay(StatusStart)) return 'A status starts on a day, without a time.'
      if (ClearHistory && isLive(actingEmployerID(call))) return 'This organization is live: its history can no longer be cleared.'
    },
  }),
}
