/*
 * Answers the workstation's questions for staff: how many cases wait in each list, which one to
 * work on next, which survey question asks for feedback, and who the people are. Counts and next
 * case both come from `waitingIn`, where areas such as the wishlist register their lists. `taken`
 * links successive calls for the next case, so that two people don't work on the same one.
 */
import type { IndividualRow } from '#contract/Workstation'
import { people } from '../data/people'
import type { Person } from '../data/person'
import { sampleSurveys, surveyByID } from '../data/surveys'
import { ok, refuse, type Answers } from '../server/answers'
import { remembered } from '../server/state'
import { isStaff, realIndividual } from '../server/who'
import { questionsOf } from '../surveys/access'
import { noAccess } from '../tables/declaration'
import { table } from '../tables/table'
import { waitingIn } from '../workstation/queue'

/**
 * Picks the fields by name, so that nothing else from a person's record gets into the table. A
 * missing Email becomes empty text, and missing eligibility dates become null.
 */
function rowOf(person: Person): IndividualRow {
  const { EmployeeID, FirstName, LastName, FullName, Email = '', UniqueID, UniqueCompanyID, EmployerID, EmployerName } = person
  const { EligibilityStart = null, EligibilityEnd = null, EligibleAndActive } = person
  const names = { FirstName, LastName, FullName, Email, EmployerName }
  return { EmployeeID, UniqueID, UniqueCompanyID, EmployerID, ...names, EligibilityStart, EligibilityEnd, EligibleAndActive }
}

/** Whom auto-progress has given a case, and until when it keeps others away from it, by list and key. */
const taken = remembered(() => new Map<string, { by: number; until: number }>())
const minutesToWork = 10

export const answers: Answers = {
  'Workstation\\UnworkedCounts': (_, call) =>
    isStaff(call) ? ok(Object.fromEntries(Object.entries(waitingIn).map(([list, waiting]) => [list, waiting().length]))) : refuse(noAccess),

  'Workstation\\GetNextCase': ({ list }, call) => {
    // `Object.hasOwn` keeps inherited names such as `constructor` from passing as lists.
    if (!isStaff(call) || !Object.hasOwn(waitingIn, list)) return refuse(noAccess)
    const { EmployeeID } = realIndividual(call)!
    const now = Date.now()
    const isTaken = (id: number) => {
      const note = taken.current.get(`${list} ${id}`)
      return !!note && note.by !== EmployeeID && note.until > now
    }
    // A case assigned to nobody counts as the caller's own, by way of `??`.
    const free = waitingIn[list]!().filter((each) => (each.AssignedToEmployeeID ?? EmployeeID) === EmployeeID && !isTaken(each.id))
    // Oldest first, compared as text. With nothing free the id is null, and nothing is noted
    // below.
    const id = free.sort((one, other) => one.DateAdded.localeCompare(other.DateAdded))[0]?.id ?? null
    // A case given at 12:00 is open to others again from 12:10. Asking again starts the ten
    // minutes anew.
    if (id) taken.current.set(`${list} ${id}`, { by: EmployeeID, until: now + minutesToWork * 60_000 })
    return ok({ id })
  },

  'Workstation\\GetFeedbackSurvey': (_, call) => {
    if (!isStaff(call)) return refuse(noAccess)
    const survey = surveyByID(sampleSurveys.reviewFeedback)
    // A missing survey, a deleted one and one without questions all end in the same refusal.
    const question = survey && !survey.IsDeleted && questionsOf(survey)[0]
    if (!question) return refuse('There is no survey for feedback at the moment.')
    return ok({ SurveyIDLong: survey.SurveyIDLong, SurveyQuestionID: question.SurveyQuestionID })
  },

  ...table('CRUD\\FoundIndividuals', {
    rows: () => people.current.map(rowOf),
    columns: {
      EmployeeID: 'key',
      FirstName: 'text',
      LastName: 'text',
      FullName: 'text',
      Email: 'text',
      UniqueID: 'text',
      UniqueCompanyID: 'text',
      EmployerID: 'number',
      EmployerName: 'text',
      EligibilityStart: 'date',
      EligibilityEnd: 'date',
      EligibleAndActive: 'flag',
    },
    mayRead: isStaff,
  }),
}
