import { ok, refuse, type Answers } from '../server/answers'
import { datesOf } from '../shares/calendar'
import { dismiss, noticesOf } from '../shares/notices'
import { todosOf } from '../shares/todos'
import { individual } from '../server/who'

export const answers: Answers = {
  'Dashboard\\GetEmpHighPriorityTasks': ({ includeDismissedInLastDays }, call) =>
    ok(todosOf(individual(call)!, includeDismissedInLastDays)),

  'Dashboard\\GetCalendar': (_, call) => ok(datesOf(individual(call)!)),

  'Dashboard\\GetEmpNotifications': (_, call) => ok(noticesOf(individual(call)!, call.onPhone)),

  'Dashboard\\DismissNotification': ({ taskID }, call) => {
    const member = individual(call)!
    const notice = noticesOf(member, call.onPhone).find((each) => each.TaskID === taskID)
    if (!notice?.UserDismissable) return refuse('This notification can not be dismissed.')
    dismiss(taskID)
    return ok(noticesOf(member, call.onPhone))
  },

  'Dashboard\\CancelSubmission': ({ taskID }, call) => {
    const notice = noticesOf(individual(call)!, call.onPhone).find((each) => each.TaskID === taskID)
    if (!notice?.withdraw) return refuse('This submission can no longer be withdrawn.')
    notice.withdraw()
    return ok()
  },
}
