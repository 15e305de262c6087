import type { EditableSurvey } from '#contract/SurveyEditing'
import { surveyByLongID, type StoredSurvey } from '../data/surveys'
import { respondentsOf } from '../data/surveySubmissions'
import type { Call } from '../server/answers'
import { actingEmployerID, individual, isStaff, may } from '../server/who'
import { inZone, moment } from '../tools/dates'
import { manages, surveyFor } from './access'
import { creditTypes } from './credit'

export const mayLaunch = (call: Call) => isStaff(call) || may(individual(call), 'survey-management')
export const mayEdit = (survey: StoredSurvey, call: Call) => isStaff(call) || manages(individual(call)!, survey)

/** The survey that a call names, if the caller may edit it. */
export function managedSurvey(surveyIDLong: unknown, call: Call) {
  const survey = surveyByLongID(surveyIDLong)
  return survey && mayEdit(survey, call) ? survey : undefined
}

/** What the caller may launch a copy of: a template, or a survey of their own. */
export function modelOf(surveyIDLong: unknown, call: Call) {
  const survey = surveyByLongID(surveyIDLong)
  return survey?.Template && mayLaunch(call) ? survey : managedSurvey(surveyIDLong, call)
}

/** What a survey can give credit for in an organisation, and does. */
function creditIn(EmployerID: number | undefined, { SystemEventActivityTypeID: chosen }: StoredSurvey) {
  const SystemEventActivityTypes = creditTypes(EmployerID)
  const isOffered = SystemEventActivityTypes.some((each) => each.ActivityTypeID === chosen)
  return { SystemEventActivityTypes, SystemEventActivityTypeID: isOffered ? chosen : null }
}

/** A survey as its editor gets it. */
export function editable(stored: StoredSurvey, call: Call): EditableSurvey {
  const survey = surveyFor(individual(call)!, stored, call.tz)
  return {
    ...survey,
    SurveyTypeID: survey.SurveyType.SurveyTypeID,
    SurveyPages: stored.SurveyPages.map((page) => ({
      ...page,
      SurveyQuestions: page.SurveyQuestions.map(({ step, ...question }) => ({ Step: step, ...question })),
    })),
    InvitationHTML: stored.InvitationHTML,
    InviteOnly: !!stored.InviteOnly,
    InviteeIDs: stored.InviteeIDs ?? [],
    IsFree: !!stored.IsFree,
    ...creditIn(stored.EmployerID, stored),
    CompletedCount: respondentsOf(stored.SurveyID).length,
  }
}

export const templateIDOf = (model: StoredSurvey) => model.BasedOnTemplateID ?? model.SurveyID

/** It starts now and has no end. Its ids stay the model's until it is saved. */
export const copyToLaunch = (model: StoredSurvey, call: Call): EditableSurvey => ({
  ...editable(model, call),
  ...creditIn(actingEmployerID(call), model),
  BasedOnTemplateID: templateIDOf(model),
  StartDate: inZone(moment(0), call.tz).replace(/\d\d$/, '00'),
  EndDate: undefined,
  DateDescription: '',
  Submissions: [],
  InviteeIDs: [],
  CompletedCount: 0,
})
