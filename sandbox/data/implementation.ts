/*
 * Keeps the checklist that an organisation works through before its program opens. Nothing creates
 * the tasks in advance: tasksOf adds the standard ones on the first request and afterwards returns
 * what the table holds. isInSetUp goes through tasksOf too, so merely asking can create them.
 */
import type { ImplementationTask } from '#contract/Implementation'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { day, moment } from '../tools/dates'
import { constants } from './constants'
import { orgAdmin } from './permissions'
import { addSamples } from './samples'
import { statusEntries, statusOf } from './statuses'

export const implementationTasks = records('ImplementationTaskID', (): ImplementationTask[] => [])

const link = (path: string, text: string) => `<a href="${path}">${text}</a>`

/**
 * The keys become each task's Category, and their order and that of the tasks decide SortOrder. A
 * task names only what differs from the defaults in tasksOf.
 */
const standardTasks: Record<string, (Pick<ImplementationTask, 'Text'> & Partial<ImplementationTask>)[]> = {
  'Your Organization': [
    { Text: 'Complete your profile', Subtext: `Add your logo and website under ${link('/company-settings/profile', 'Profile')}.` },
    { Text: 'Name your contacts', Subtext: `Tell us ${link('/company-settings/contacts', 'whom we should ask')} when something comes up.` },
    { Text: 'Set up billing', Subtext: `Choose how you pay under ${link('/billing', 'Billing')}.` },
  ],
  'Your Program': [
    { Text: 'Choose your products', Subtext: `Decide ${link('/company-settings/products', 'what your people can do')}.` },
    { Text: 'Add your people', Subtext: `${link('/eligibility-upload', 'Upload a file')} of everybody who is eligible.` },
    { Text: 'Program review', Subtext: 'We go through your settings with you, and mark this one.', UserCompletable: false },
  ],
  Launch: [
    { Text: 'Spread the word', Subtext: `Flyers and posters are ready under ${link('/communications', 'Communications')}.` },
    {
      Text: 'Schedule your go-live',
      Subtext: 'Choose the day on which your program opens.',
      AutoCompleteAction: constants.ImplementationTask.AutoCompleteGoLive,
    },
  ],
}

/** The organisations that have had the standard tasks, whatever staff have made of them since. */
const started = remembered(() => new Set<number>())

/**
 * An active status counts from its first day, even if another has followed since; one that starts
 * tomorrow doesn't. The dates are compared as text, which works because they run from year to day.
 */
const hasBeenLive = (EmployerID: number) =>
  statusEntries.current.some((each) => each.EmployerID === EmployerID && each.Status === 'Active' && each.StatusStart <= day(0))

/** One that is in set-up gets the standard tasks when it is first asked for. */
export function tasksOf(EmployerID: number) {
  // An organisation that has been live gets no standard tasks, only those already in the table.
  if (!started.current.has(EmployerID) && !hasBeenLive(EmployerID)) {
    // Noted apart from the tasks, so that deleting them all doesn't bring them back at the next
    // call.
    started.current.add(EmployerID)
    const open = {
      Status: 'Available',
      Subtext: '',
      CompletionDate: null,
      CompletedByText: '',
      UserCompletable: true,
      AutoCompleteAction: '',
    }
    // The index runs on across the categories, so the eight tasks get 10 to 80 and Launch begins
    // at 70; the steps of ten leave room between them. The task is spread last, so that the
    // program review keeps its UserCompletable of false.
    Object.entries(standardTasks)
      .flatMap(([Category, tasks]) => tasks.map((task) => ({ Category, ...task })))
      .forEach((task, index) => implementationTasks.add({ EmployerID, SortOrder: 10 * (index + 1), ...open, ...task }))
  }
  return implementationTasks.current.filter((each) => each.EmployerID === EmployerID)
}

/** Whether its administrators have yet to prepare the program's first day. */
export const isInSetUp = (EmployerID: number) =>
  !statusOf(EmployerID).CurrentStatus && tasksOf(EmployerID).some((each) => each.Status !== 'Completed')

/**
 * Changes the task in place. The default date is worked out at each call, and completing a task
 * again replaces both date and name.
 */
export const complete = (task: ImplementationTask, CompletedByText: string, CompletionDate = moment(0)) =>
  void Object.assign(task, { Status: 'Completed', CompletionDate, CompletedByText })

addSamples('Implementation', (add) => {
  // Without an active status, the call of tasksOf below creates the standard tasks, so there is a
  // first one to complete.
  const { EmployerID } = add.organization('Seedling Nurseries', { statuses: [] })
  const { FullName } = add.account('golive@example.com', 'Gwen', 'Oakley', EmployerID, { EmployeePermissionList: orgAdmin })
  complete(tasksOf(EmployerID)[0]!, FullName, moment(-3))
})
