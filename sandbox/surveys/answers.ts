import { ruleHolds } from '#contract/hideRules'
import { figureOf, isAnswer, isAnswerable, isRight, isScorable, isSpecial, namedOptions, optionsOf, tickLimit } from '#contract/questions'
import type { Answer, Question, SurveyAnswers, SurveyQuestion } from '#contract/Surveys'
import type { StoredQuestion, StoredSurvey } from '../data/surveys'
import { inZone } from '../tools/dates'
import { pagesOf, questionsOf } from './access'

/** The options of a question, and those among the answers that were offered under another name. */
export function namesOf(question: StoredQuestion, answers: Answer[]) {
  const given = new Set<unknown>(answers.flat())
  return [...optionsOf(question).map(({ name }) => name), ...(question.FormerOptions ?? []).filter((name) => given.has(name))]
}

/** Whether the inputs of the question could have given this answer. */
export function fits(question: Question, answer: Answer) {
  switch (question.Type) {
    case 'yes_no':
    case 'true_false':
      return answer === '1' || answer === '0'
    case 'fivescale':
    case 'tenscale':
      return !!question.SubOptions?.some((_, index) => answer === String(index + 1))
    case 'multiple_choice':
      return typeof answer === 'string' && namedOptions(question, answer).length > 0
    case 'multicheck':
      return Array.isArray(answer) && answer.length <= tickLimit(question) && namedOptions(question, answer).length === answer.length
    case 'minmax':
      return typeof answer === 'number' && answer >= (figureOf(question.Min) ?? answer) && answer <= (figureOf(question.Max) ?? answer)
    case 'dateselect':
    case 'datepicker':
      // The member's day may be a day ahead of the server's.
      return typeof answer === 'string' && Date.parse(answer) <= Date.now() + 86_400_000
    default:
      return typeof answer === 'string'
  }
}

const allows = (question: SurveyQuestion, answer: Answer) =>
  isSpecial(answer) ? !!(answer === 'notsure' ? question.AllowNotSure : question.AllowNoResponse) : fits(question, answer)

const isDay = ({ Type }: Question) => Type === 'dateselect' || Type === 'datepicker'

/** The answers as they are kept. A day may arrive as the moment at which it began for the member, and is the same day everywhere. */
export function toStore(survey: StoredSurvey, answers: SurveyAnswers, timeZone?: string): SurveyAnswers {
  const moments = questionsOf(survey)
    .filter(isDay)
    .flatMap(({ SurveyQuestionID: id }) =>
      String(answers[id]).endsWith('Z') ? [[id, inZone(String(answers[id]), timeZone).slice(0, 10)]] : [],
    )
  return { ...answers, ...(Object.fromEntries(moments) as SurveyAnswers) }
}

/** A rule that can't be read shows its page. */
function isHidden(rule: string | null | undefined, answers: SurveyAnswers) {
  try {
    return ruleHolds(rule, { form: { model: answers }, firstAnswers: answers })
  } catch {
    return false
  }
}

/** Why the answers of a run can't be recorded; nothing when they can. */
export function answersRefusal(survey: StoredSurvey, answers: SurveyAnswers, startTime: string) {
  const fault = faultIn(survey, answers)
  // The member can't see, let alone answer, what the run lacks.
  return fault && startTime <= (survey.DateModified ?? '') ? 'This survey has changed since you began. Please start anew.' : fault
}

function faultIn(survey: StoredSurvey, answers: SurveyAnswers) {
  for (const { hide, first, fields } of pagesOf(survey)) {
    for (const question of fields) {
      const answer = answers?.[question.SurveyQuestionID]
      if (isAnswer(answer) && !allows(question, answer)) return `The answer to this question is not valid: ${question.Question}`
      if (!isAnswer(answer) && question.Required && isAnswerable(question) && (first || !isHidden(hide, answers)))
        return `Please answer this question: ${question.Question}`
    }
  }
}

/** The server counts for itself. */
export function scoreOf(survey: StoredSurvey, answers: SurveyAnswers) {
  const scorable = questionsOf(survey).filter(isScorable)
  return scorable.length ? scorable.filter((each) => isRight(each, answers[each.SurveyQuestionID])).length / scorable.length : null
}
