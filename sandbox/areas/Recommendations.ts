import type { Task } from '#contract/Dashboard'
import type { Individual } from '#contract/Menu'
import { ok, refuse, type Answers } from '../server/answers'
import { entriesOf } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { measurementsOf } from '../data/biometrics'
import { submissionsOf } from '../data/surveySubmissions'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { individual } from '../server/who'

const meditation = 6
const cycling = 4

/** Something that the member's plan counts, and that they have not done today. */
const isDue = (typeID: number) => (member: Individual) =>
  entriesOf(member).some((entry) => entry.ActivityTypeID === typeID) &&
  !recordsOf(member).some((each) => each.ActivityTypeID === typeID && each.ActivityDate >= moment(-12, 'hour'))

const advice: [fits: (member: Individual) => boolean, task: Task][] = [
  [
    isDue(meditation),
    {
      TaskID: 31,
      Title: 'Take ten quiet minutes',
      Description: 'A short pause each day <strong>lowers stress</strong> and helps you sleep.',
      LinkedURL: `/add-activity/self-report/${meditation}`,
      CallToAction: 'Start',
      AccomplishValue: 1,
    },
  ],
  [
    (member) => measurementsOf(member).length > 0,
    {
      TaskID: 32,
      Title: 'Look at your numbers',
      Description: 'See how your blood pressure has changed since your last screening.',
      LinkedURL: '/my-health',
    },
  ],
  [
    isDue(cycling),
    {
      TaskID: 33,
      Title: 'Ride to work once a week',
      Description: 'Half an hour on a bike is a whole day of exercise.',
      LinkedURL: `/add-activity/method/${cycling}`,
      CallToAction: 'Report your next ride',
    },
  ],
]

/** By member and task. */
const dismissals = remembered(() => new Map<string, { when: string; submissionID?: string | null }>())
const keyOf = ({ EmployeeID }: Individual, taskID: number) => `${EmployeeID} ${taskID}`

/** Nobody is advised before we know something of them. */
const adviceFor = (member: Individual) =>
  member.FeatureSet?.AllowHealthcard && recordsOf(member).length ? advice.filter(([fits]) => fits(member)).map(([, task]) => task) : []

export const answers: Answers = {
  'Dashboard\\GetEmpRecommendations': ({ includeDismissedInLastDays }, call) => {
    const member = individual(call)!
    return ok(
      adviceFor(member).flatMap((task) => {
        const dismissal = dismissals.current.get(keyOf(member, task.TaskID))
        return dismissal && dismissal.when < moment(-includeDismissedInLastDays) ? [] : [{ ...task, IsDismissed: !!dismissal }]
      }),
    )
  },

  'TaskDismissals\\DismissTask': ({ taskID }, call) => {
    const member = individual(call)!
    if (!adviceFor(member).some((task) => task.TaskID === taskID)) return refuse('This is none of your recommendations.')
    dismissals.current.set(keyOf(member, taskID), { when: moment(0) })
    return ok()
  },

  'TaskDismissals\\SubmitDismissalFeedback': ({ taskID, submissionID }, call) => {
    const member = individual(call)!
    const dismissal = dismissals.current.get(keyOf(member, taskID))
    if (!dismissal) return refuse('You have not dismissed this recommendation.')
    if (submissionID && !submissionsOf(member).some((each) => each.SurveySubmissionIDLong === submissionID))
      return refuse('These are not your answers.')
    dismissal.submissionID = submissionID
    return ok()
  },
}
