/*
 * Handles the management of surveys: listing templates, launching, saving, duplicating, deleting
 * and showing their communications. Handlers first resolve the survey with the caller's rights,
 * refuse what is not allowed, and only then change the store. At load the module also registers
 * surveys with the shared registries for audiences, member lists, triggers and drafts, so those
 * parts can ask who owns or manages a survey. Launching and saving share one path, told apart by
 * whether the sent survey has an id.
 */
import type { SurveyTemplate } from '#contract/SurveyEditing'
import { surveyTriggerValues } from '#contract/Triggers'
import { mayUse, notOffered } from '../accounts/products'
import { owners } from '../data/audiences'
import { everyEmployerID } from '../data/organizations'
import { surveyByID, surveyByLongID, surveys, type StoredSurvey } from '../data/surveys'
import { respondentsOf } from '../data/surveySubmissions'
import { triggerGrids, triggerKinds } from '../data/triggers'
import { ok, refuse, type Answers } from '../server/answers'
import { editsByID } from '../server/drafts'
import { actingEmployerID, isStaff, realIndividual } from '../server/who'
import { removeTriggers, reportTriggerRun } from '../shares/communications'
import { memberListUses } from '../shares/memberLists'
import { notFound, productOf } from '../surveys/access'
import { editable, managedSurvey, mayLaunch, modelOf, templateIDOf } from '../surveys/editable'
import { savedPages } from '../surveys/pages'
import { addCopy, breaksPromise, complaintAbout, doubtAbout, saveInto } from '../surveys/save'
import { communicationsOfSurvey, ownerOf } from '../surveys/triggers'
import { noAccess } from '../tables/table'
import { aheadFrom } from '../tools/dates'

const changesBadges = { UpdateBadgeCount: true }

// For staff, a survey without an employer, or an unknown one, belongs to every employer. Others
// get undefined.
owners.Survey = (id, call) => (isStaff(call) ? (surveyByID(Number(id))?.EmployerID ?? everyEmployerID()) : undefined)
memberListUses.set('browse-survey', {
  permission: 'survey-management',
  employerOf: ({ surveyIDLong }) => surveyByLongID(surveyIDLong)?.EmployerID,
  lock: {
    flag: 'Completed',
    members({ surveyIDLong }) {
      const survey = surveyByLongID(surveyIDLong)
      // A survey that is missing or has no employer gives no respondents.
      return survey?.EmployerID ? respondentsOf(survey.SurveyID) : []
    },
  },
})
// Yields one owner or an empty list: flat removes the empty array that stands for a survey the
// caller does not manage.
triggerGrids['browse-survey'] = ({ SurveyIDLong }, call) => [managedSurvey(SurveyIDLong, call) ?? []].flat().map(ownerOf)
triggerKinds.Survey = { has: (id, call) => !!managedSurvey(surveyByID(id)?.SurveyIDLong, call), values: () => surveyTriggerValues }
editsByID('Surveys\\SurveySave', ({ survey }) => survey.SurveyIDLong)

function listed({ SurveyID, SurveyIDLong, Name, Template }: StoredSurvey): SurveyTemplate {
  // Callers must pass a survey that has a Template, as the filter in SurveyTemplates ensures. The
  // themes leave the card and return as SurveyTags.
  const { themes, ...card } = Template!
  return { ...card, SurveyID, SurveyIDLong, Name, SurveyTags: themes.map((Name) => ({ Name })), Survey: { SurveyID } }
}

export const answers: Answers = {
  'Surveys\\SurveyTemplates'({ type }, call) {
    if (!mayLaunch(call)) return refuse(noAccess)
    const templates = surveys.current.filter((each) => each.Template && !each.IsDeleted && each.Type === type)
    return ok({ Templates: templates.map(listed), Tags: [...new Set(templates.flatMap((each) => each.Template!.themes))].sort() })
  },

  'Surveys\\SurveySave'({ survey: sent, forceSave }, call) {
    const stored = managedSurvey(sent.SurveyIDLong, call)
    const model = modelOf(sent.TemplateIDLong, call)
    // An id that was sent must lead to a survey the caller manages. It does not fall back to the
    // template, or a wrong id would create a new survey.
    const source = sent.SurveyIDLong ? stored : model
    if (!source) return refuse(sent.SurveyIDLong ? notFound : noAccess)
    if (!mayUse(call, productOf(source.Type))) return refuse(notOffered)
    const EmployerID = stored ? stored.EmployerID : actingEmployerID(call)
    // A complaint stops everybody. A doubt is skipped only if staff ask to force the save.
    const complaint = complaintAbout(sent, EmployerID) ?? (!(forceSave && isStaff(call)) && doubtAbout(sent))
    if (complaint) return refuse(complaint)
    if (stored && breaksPromise(sent, stored))
      return refuse(`It has been answered as "${stored.Privacy}", and can only become more private.`)

    // The copy is no template itself, and starts without pages because saveInto fills them from
    // what was sent.
    const launched = { EmployerID, BasedOnTemplateID: templateIDOf(source), Template: undefined, SurveyPages: [] }
    // All refusals stand above this point, so a refused launch leaves no half-made survey behind.
    const survey = stored ?? addCopy(source, launched)
    saveInto(survey, sent, model, call)
    return ok(editable(survey, call), changesBadges)
  },

  'Surveys\\SurveyDuplicate'({ surveyIDLong }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const survey = surveyByLongID(surveyIDLong)
    if (!survey) return refuse(notFound)
    // Pages are saved as a copy, which gives questions new ids and rewrites the rules that name
    // them.
    const SurveyPages = savedPages(editable(survey, call).SurveyPages!, survey, { isCopy: true, byStaff: true })
    const { StartDate, EndDate } = survey
    // Both dates are moved by the one function made from the start date. Without a start date
    // neither is overridden.
    const moved = aheadFrom(StartDate)
    const dates = StartDate ? { StartDate: moved(StartDate), EndDate: EndDate && moved(EndDate) } : {}
    return ok(addCopy(survey, { Name: `${survey.Name} (copy)`, SurveyPages, ...dates }).SurveyIDLong, changesBadges)
  },

  'Surveys\\SurveyDelete'({ surveyIDLong }, call) {
    const survey = managedSurvey(surveyIDLong, call)
    if (!survey) return refuse(notFound)
    // The survey is only marked, so that members can still open their past results. Its triggers
    // are really removed.
    survey.IsDeleted = true
    removeTriggers(ownerOf(survey))
    return ok(undefined, changesBadges)
  },

  'Surveys\\AdminTriggersSurvey'({ surveyIDLong }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const survey = surveyByLongID(surveyIDLong)
    if (!survey) return refuse(notFound)
    reportTriggerRun(realIndividual(call)!.Email, survey.Name)
    return ok(undefined)
  },

  'Surveys\\SurveyCommunicationList'({ surveyIDLong }, call) {
    const survey = managedSurvey(surveyIDLong, call)
    return survey ? ok(communicationsOfSurvey(survey, call.tz)) : refuse(notFound)
  },
}
