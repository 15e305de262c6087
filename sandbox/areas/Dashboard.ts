/*
 * Serves the dashboard's tasks, calendar and notifications for the member of the call, and carries
 * out dismissals and withdrawals. Both of these look the notice up in the caller's own list before
 * they act, so a taskID from outside that list is refused like one that doesn't allow the step.
 */
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { datesOf } from '../shares/calendar'
import { dismiss, noticesOf } from '../shares/notices'
import { todosOf } from '../shares/todos'
import { inZone } from '../tools/dates'
import { hasLeft, individual, seesPersonalData } from '../server/who'

/** They bear the reader's own day. */
const noticesFor = (call: Call) =>
  noticesOf(individual(call)!, call.onPhone, seesPersonalData(call)).map((each) => ({
    ...each,
    DateAdded: inZone(each.DateAdded!, call.tz),
  }))

export const answers: Answers = {
  'Dashboard\\GetEmpHighPriorityTasks': ({ includeDismissedInLastDays }, call) =>
    ok(hasLeft(call) ? [] : todosOf(individual(call)!, includeDismissedInLastDays)),

  'Dashboard\\GetCalendar': (_, call) => ok(datesOf(individual(call)!)),

  'Dashboard\\GetEmpNotifications': (_, call) => ok(noticesFor(call)),

  'Dashboard\\DismissNotification': ({ taskID }, call) => {
    const notice = noticesFor(call).find((each) => each.TaskID === taskID)
    if (!notice?.UserDismissable) return refuse('This notification can not be dismissed.')
    dismiss(taskID)
    // The list is read anew after dismiss, so that the reply shows its effect.
    return ok(noticesFor(call))
  },

  'Dashboard\\CancelSubmission': ({ taskID }, call) => {
    const notice = noticesFor(call).find((each) => each.TaskID === taskID)
    if (!notice?.withdraw) return refuse('This submission can no longer be withdrawn.')
    notice.withdraw()
    return ok()
  },
}
