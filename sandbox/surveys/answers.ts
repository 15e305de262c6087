import { ruleHolds } from '#contract/hideRules'
import { figureOf, isAnswer, isAnswerable, isRight, isScorable, isSpecial, namedOptions, tickLimit } from '#contract/questions'
import type { Answer, Question, SurveyAnswers, SurveyQuestion } from '#contract/Surveys'
import type { StoredSurvey } from '../data/surveys'
import { pagesOf, questionsOf } from './access'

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

/** A rule that can't be read shows its page. */
function isHidden(rule: string | null | undefined, answers: SurveyAnswers) {
  try {
    return ruleHolds(rule, { form: { model: answers }, firstAnswers: answers })
  } catch {
    return false
  }
}

/** Why the answers can't be recorded; nothing when they can. */
export function answersRefusal(survey: StoredSurvey, answers: SurveyAnswers) {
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
