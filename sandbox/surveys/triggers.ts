/*
 * Ties surveys to their triggers. Templates and one sample survey start out with the usual two, an
 * invitation and a reminder, and for any survey the communications can be gathered with its dates
 * and the number of people that each trigger reaches. Triggers are found by the owner that ownerOf
 * makes, so everything here has to use it.
 */
import type { Trigger } from '#contract/Triggers'
import { membersOf, people } from '../data/people'
import { sampleSurveys, surveys, type StoredSurvey } from '../data/surveys'
import { respondentsOf } from '../data/surveySubmissions'
import { addSampleTriggers } from '../data/triggers'
import { communicationsOf } from '../shares/communications'
import { fromZone } from '../tools/dates'
import { isInvited } from './access'

export const ownerOf = ({ SurveyID }: StoredSurvey) => ({ ObjectName: 'Survey', ObjectID: SurveyID })

const task = {
  ObjectStartDateProperty: 'StartDate',
  StartPoint: 'Start',
  ObjectEndDateProperty: 'EndDate',
  EndPoint: 'End',
  TriggerFunction: 'Task',
  TriggerTemplate: 'Start',
  TriggerObjectName: 'SurveyInvitee',
}
/**
 * The reminder's 7 * 86_400 are 604800 seconds, a week.
 */
const usual: Partial<Trigger>[] = [
  { ...task, TriggerTitle: 'You are invited', TriggerMessage: 'It only takes a few minutes.' },
  {
    ...task,
    StartPointModifierSeconds: 7 * 86_400,
    TriggerObjectPropertyCheck: 'HasNotSubmitted',
    TriggerTitle: 'A reminder',
    TriggerMessage: 'We would still like to hear from you.',
  },
]

// Passed as a function, so the surveys are read when it is called.
addSampleTriggers(() =>
  surveys.current
    .filter((survey) => survey.Template || survey.SurveyID === sampleSurveys.pulse)
    .flatMap((survey) => usual.map((trigger) => ({ ...trigger, ...ownerOf(survey) }))),
)

/** Its dates are those of its reader's clock, and a trigger's times are moments of ours. */
export function communicationsOfSurvey(survey: StoredSurvey, timeZone: string | undefined) {
  const { Name, StartDate, EndDate, EmployerID } = survey
  // A survey of no organisation looks for its invitees among all people.
  const invited = (EmployerID ? membersOf(EmployerID) : people.current).filter((member) => member.IsActive && isInvited(member, survey))
  const done = new Set(respondentsOf(survey.SurveyID))
  return communicationsOf(ownerOf(survey), {
    Name,
    dates: { StartDate: StartDate && fromZone(StartDate, timeZone), EndDate: EndDate && fromZone(EndDate, timeZone) },
    // With 10 invited and 4 of them done, the invitation reaches 10 and the reminder 6.
    reached: (trigger) => invited.filter(({ EmployeeID }) => !trigger.TriggerObjectPropertyCheck || !done.has(EmployeeID)).length,
  })
}
