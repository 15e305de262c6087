/*
 * Gives members the recommendations that fit their criteria and their plan, and keeps track of the
 * ones they dismiss. The list and the dismissal both go through adviceFor, so only what a member
 * could be shown can be dismissed. Dismissing writes an entry, the list reads it, and feedback
 * adds to it, so feedback has to come after the dismissal.
 */
import type { Task } from '#contract/Dashboard'
import type { Individual } from '#contract/Menu'
import type { Recommendation } from '#contract/Recommendations'
import { ok, refuse, type Answers } from '../server/answers'
import { holdsFor } from '../criteria/references'
import { recommendations } from '../data/recommendations'
import { submissionsOf } from '../data/surveySubmissions'
import { promiseOf } from '../plans/promises'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { hasLeft, individual, seesPersonalData } from '../server/who'

/** By member and task. */
const dismissals = remembered(() => new Map<string, { when: string; submissionID?: string | null }>())
/**
 * The space is needed: without it, member 1 with task 23 and member 12 with task 3 would share a
 * key.
 */
const keyOf = ({ EmployeeID }: Individual, taskID: number) => `${EmployeeID} ${taskID}`

/** Nothing for an activity that the member's plan lacks. */
function asTask(member: Individual, advice: Recommendation): Task[] {
  const { RecommendationID: TaskID, Title, Description, Category, Action, CallToAction } = advice
  const LinkedURL = advice.LinkedURLExternal || advice.LinkedURL
  const AccomplishValue = promiseOf(member, LinkedURL)
  // Only undefined drops the task, so one that promises 0 is still shown.
  return AccomplishValue === undefined ? [] : [{ TaskID, Title, Description, Category, Action, CallToAction, AccomplishValue, LinkedURL }]
}

const adviceFor = (member: Individual) =>
  member.FeatureSet?.AllowHealthcard
    ? recommendations.current.filter(({ Criteria }) => holdsFor(member, Criteria)).flatMap((advice) => asTask(member, advice))
    : []

export const answers: Answers = {
  'Dashboard\\GetEmpRecommendations': ({ includeDismissedInLastDays }, call) => {
    const member = individual(call)!
    // It follows from the member's health.
    if (!seesPersonalData(call) || hasLeft(call)) return ok([])
    return ok(
      adviceFor(member).flatMap((task) => {
        const dismissal = dismissals.current.get(keyOf(member, task.TaskID))
        // An old dismissal hides the task, a recent one only marks it. With 7 days asked for, a
        // task dismissed 3 days ago comes back with IsDismissed, and one dismissed 10 days ago is
        // left out.
        return dismissal && dismissal.when < moment(-includeDismissedInLastDays) ? [] : [{ ...task, IsDismissed: !!dismissal }]
      }),
    )
  },

  'TaskDismissals\\DismissTask': ({ taskID }, call) => {
    const member = individual(call)!
    if (!adviceFor(member).some((task) => task.TaskID === taskID)) return refuse('This is none of your recommendations.')
    // Dismissing again starts the time anew and drops the feedback of the earlier dismissal.
    dismissals.current.set(keyOf(member, taskID), { when: moment(0) })
    return ok()
  },

  'TaskDismissals\\SubmitDismissalFeedback': ({ taskID, submissionID }, call) => {
    const member = individual(call)!
    const dismissal = dismissals.current.get(keyOf(member, taskID))
    if (!dismissal) return refuse('You have not dismissed this recommendation.')
    // Feedback may come without a submission, but one that is named must be the member's own.
    if (submissionID && !submissionsOf(member).some((each) => each.SurveySubmissionIDLong === submissionID))
      return refuse('These are not your answers.')
    dismissal.submissionID = submissionID
    return ok()
  },
}
