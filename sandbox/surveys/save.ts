/*
 * Checks a survey that was sent, copies surveys and writes what was sent into a stored one. The
 * two checks give the first objection as a text, or undefined where there is none. Saving repeats
 * neither of them, so they have to come before it. It changes the stored survey in place, and what
 * only staff may set comes last, after the return for everybody else.
 */
import type { SentSurvey } from '#contract/SurveyEditing'
import { copyAudience, saveAudience } from '../data/audiences'
import { constants } from '../data/constants'
import { personByID } from '../data/people'
import { respondentsOf } from '../data/surveySubmissions'
import { privacyStatements, surveyIDLong, surveys, surveyTypes, type StoredSurvey } from '../data/surveys'
import type { Call } from '../server/answers'
import { isStaff } from '../server/who'
import { copyTriggers } from '../shares/communications'
import { inZone, isMoment, moment } from '../tools/dates'
import { idAfter } from '../tools/ids'
import { pick } from '../tools/pick'
import { creditTypes } from './credit'
import { keptQuestions, savedPages, storedQuestions } from './pages'
import { periods } from './recurrence'
import { ownerOf } from './triggers'

/**
 * What every editor may write. Other fields that are sent have no effect unless saveInto deals
 * with them itself.
 */
const settings = [
  'Name',
  'DescriptionHTML',
  'CompletionHTML',
  'InvitationHTML',
  'DateDescription',
  'Privacy',
  'ShowAnswerNotes',
  'RequireCorrectAnswerToAdvance',
  'SaveFirstAnswer',
  'SystemEventsThreshold',
  'SystemEventActivityTypeID',
  'SubmissionPreview',
  'ProgressStyle',
  'ShowPageHeaders',
  'AllowMultipleSubmissionsPerPeriod',
  'RecurrenceFrequency',
  'RecurrenceReferenceDate',
  'InviteOnly',
] as const

const questionsIn = (sent: SentSurvey) => (sent.SurveyPages ?? []).flatMap(keptQuestions)

/** What no save in an organisation gets past, forced or not. */
export function complaintAbout(sent: SentSurvey, EmployerID: number | undefined) {
  const { StartDate, EndDate, RecurrenceFrequency, RecurrenceReferenceDate, SystemEventActivityTypeID: credit } = sent
  const score = sent.SystemEventsThreshold ?? 0
  // Only dates that are there are tested; a blank start date is left to doubtAbout, which staff
  // may force.
  if ([StartDate, EndDate, RecurrenceReferenceDate].some((date) => date && !isMoment(date))) return 'A date could not be read.'
  // With hasOwn, a name that every object inherits, such as "toString", doesn't pass as a privacy
  // type.
  if (!Object.hasOwn(privacyStatements, sent.Privacy)) return 'Please choose a privacy type.'
  // A score that is missing counts as 0. One sent as a text, such as "80", is refused, as
  // isInteger takes numbers alone.
  if (!Number.isInteger(score) || score < 0 || score > 100) return 'The passing score must be a whole number from 0 to 100.'
  if (RecurrenceFrequency && !Object.hasOwn(periods, RecurrenceFrequency)) return 'There is no such recurrence.'
  // What is on offer depends on the organisation, so the same activity may pass in one and be
  // refused in another.
  if (credit && !creditTypes(EmployerID).some((type) => type.ActivityTypeID === credit))
    return 'A survey cannot give credit for this activity.'
  if (questionsIn(sent).some(({ Type }) => !constants.SurveyQuestionTypes.some(({ value }) => value === Type)))
    return 'Please give every question a type.'
}

/**
 * The order of the keys is a ranking. Once somebody has answered, a change from the first to the
 * second breaks the promise, and one from the second to the first doesn't. Reordering the
 * statements would change what is allowed.
 */
const privacyTypes = Object.keys(privacyStatements)

/** Who has answered was promised this much. */
export const breaksPromise = ({ Privacy }: SentSurvey, stored: StoredSurvey) =>
  respondentsOf(stored.SurveyID).length > 0 && privacyTypes.indexOf(Privacy) > privacyTypes.indexOf(stored.Privacy)

/** What staff may force. */
export function doubtAbout(sent: SentSurvey) {
  if (!sent.Name?.trim()) return 'Please give a name.'
  if (!sent.StartDate) return 'Please give a start date.'
  if (sent.RecurrenceFrequency && !sent.RecurrenceReferenceDate) return 'Please give a recurrence reference date.'
  // The dates are compared as texts, which needs both in the same form with the year first. An end
  // equal to the start passes.
  if (sent.EndDate && sent.EndDate < sent.StartDate) return 'End date must be after start date.'
  if (!questionsIn(sent).length) return 'There must be at least one question.'
}

/** A survey like the model, with its triggers and, within one organisation, its audience. */
export function addCopy(model: StoredSurvey, own: Partial<StoredSurvey>) {
  const SurveyID = idAfter(surveys.current, 'SurveyID')
  // The clone keeps later changes to the copy's pages out of the model. Removed questions stay
  // with the model, and `own` comes last so that the caller can override any field, even those
  // reset here.
  const copy = {
    ...structuredClone(model),
    SurveyID,
    SurveyIDLong: surveyIDLong(SurveyID),
    RemovedQuestions: [],
    IsFree: false,
    StartsAtOnce: false,
    ...own,
  }
  surveys.current.push(copy)
  copyTriggers(ownerOf(model), ownerOf(copy))
  if (copy.EmployerID === model.EmployerID) copyAudience('Survey', model.SurveyID, SurveyID)
  return copy
}

/** Writes what was sent into a survey. In a launch, the pages that were sent are those of `model`. */
export function saveInto(survey: StoredSurvey, sent: SentSurvey, model: StoredSurvey | undefined, call: Call) {
  const byStaff = isStaff(call)
  const SurveyPages = savedPages(sent.SurveyPages ?? [], model ?? survey, { isCopy: !!model, byStaff })
  const kept = new Set(storedQuestions(SurveyPages).map((each) => each.SurveyQuestionID))
  // Has to be worked out before the assignment below replaces the survey's pages. If questions 1,
  // 2 and 3 are stored and 1 and 3 are kept, 2 joins the removed ones.
  const removed = storedQuestions(survey.SurveyPages).filter((each) => !kept.has(each.SurveyQuestionID))
  // Ids that belong to nobody are dropped, and so are people of other organisations where the
  // survey belongs to one.
  const mayBeInvited = (id: number) => !!personByID(id) && (!survey.EmployerID || personByID(id)!.EmployerID === survey.EmployerID)
  // Compares with the old start date, so it has to precede the assignment. A save that leaves the
  // date alone also leaves the flag, however much time has passed. Now is taken on the caller's
  // clock.
  if (sent.StartDate !== survey.StartDate) survey.StartsAtOnce = !!sent.StartDate && sent.StartDate <= inZone(moment(0), call.tz)
  // Where no invitees are sent, the stored ones stay but are filtered again; an empty list clears
  // them.
  Object.assign(survey, pick(sent, settings), {
    StartDate: sent.StartDate || '',
    EndDate: sent.EndDate || undefined,
    InviteeIDs: (sent.InviteeIDs ?? survey.InviteeIDs ?? []).filter(mayBeInvited),
    SurveyPages,
    DateModified: moment(0),
    RemovedQuestions: [...(survey.RemovedQuestions ?? []), ...removed],
  })
  if (!byStaff) return
  // A type that isn't known leaves the survey's own in place.
  survey.Type = surveyTypes.find(({ Type }) => Type === sent.SurveyType?.Type)?.Type ?? survey.Type
  // In a launch the flag that was sent is ignored, and the survey keeps the one it has.
  if (!model) survey.IsFree = !!sent.IsFree
  saveAudience('Survey', survey.SurveyID, sent.cyberFilters)
}
