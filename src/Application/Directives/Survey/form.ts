import { reactive } from 'vue'
import { isAnswer, isAnswerable, isRight, isScorable, isSpecial, namedOptions } from '#contract/questions'
import type { Answer, Survey, SurveyAnswers, SurveyPage, SurveyQuestion } from '#contract/Surveys'
import { roundToStep, validateAns } from '../SurveyPage/checks'

export type SurveyForm = ReturnType<typeof createForm>

/** Answers that come key by key: the first one is what stands in the box when its page is left. */
const isTyped = ({ Type }: SurveyQuestion) => ['text', 'minmax', 'dateselect', 'datepicker'].includes(Type)

/** The answers of one run, and all that follows from them. */
export function createForm(survey: Survey, questions: SurveyQuestion[], model: SurveyAnswers) {
  /** The questions that count as right. A prefilled answer is not among them. */
  const right = reactive(new Set<number>())
  const scorableQuestions = questions.filter(isScorable).length
  const form = reactive({
    model,
    questions,
    firstAnswers: {} as SurveyAnswers,
    /** The questions of the pages that were passed over. */
    skipped: {} as Record<string, true>,
    showNotes: !!survey.ShowAnswerNotes,
    submitPage: false,
    scorableQuestions,
    passingScore: Math.ceil((scorableQuestions * (survey.SystemEventsThreshold ?? 0)) / 100),
    /** Half a date is no answer yet. */
    get answerCount(): number {
      return questions.filter((question) => {
        const answer = form.model[question.SurveyQuestionID]
        return isAnswer(answer) && !validateAns(answer, question)
      }).length
    },
    get surveyLength(): number {
      return questions.filter((each) => !form.skipped[each.SurveyQuestionID] && !isOut(each)).length
    },
    get correct() {
      return right.size
    },
    get score() {
      return scorableQuestions ? right.size / scorableQuestions : null
    },
    setAnswer,
    blocks,
    finishPage,
    dropUnreadable,
    setSkipped,
    answersToSend,
  })
  for (const { SurveyQuestionID: id } of questions) if (!isAnswer(model[id]) || isSpecial(model[id])) delete form.model[id]
  return form

  function setAnswer(question: SurveyQuestion, answer: Answer | undefined) {
    const id = question.SurveyQuestionID
    if (answer === form.model[id]) return
    if (isAnswer(answer)) form.model[id] = answer
    else delete form.model[id]
    if (!isTyped(question)) keepFirst(question)
    if (isRight(question, counted(id))) right.add(id)
    else right.delete(id)
  }

  function keepFirst({ SurveyQuestionID: id, Type }: SurveyQuestion) {
    const answer = form.model[id]
    if (survey.SaveFirstAnswer && Type !== 'multicheck' && isAnswer(answer) && !isSpecial(answer)) form.firstAnswers[id] ??= answer
  }

  /** The answer that is scored and sent. */
  function counted(id: string | number): Answer | undefined {
    const answer = form.model[id]
    return isAnswer(answer) && !isSpecial(answer) ? (form.firstAnswers[id] ?? answer) : answer
  }

  /** The question keeps its page from being left forward. */
  function blocks(question: SurveyQuestion): boolean {
    const answer = form.model[question.SurveyQuestionID]
    if (!isAnswer(answer)) return !!question.Required && isAnswerable(question)
    if (validateAns(answer, question)) return true
    const named = namedOptions(question, answer)
    return !!survey.RequireCorrectAnswerToAdvance && isScorable(question) && named.length === 1 && !named[0]!.correct
  }

  /** It has no answer and offers no way to give one. */
  function isOut(question: SurveyQuestion) {
    return !isAnswer(form.model[question.SurveyQuestionID]) && !isAnswerable(question)
  }

  function finishPage({ fields }: SurveyPage) {
    fields.filter(isTyped).forEach(keepFirst)
  }

  /** What is no date or number can't be put back into its box, which would then be empty and block the page. */
  function dropUnreadable({ fields }: SurveyPage) {
    for (const question of fields) if (Number.isNaN(form.model[question.SurveyQuestionID]?.valueOf())) setAnswer(question, undefined)
  }

  function setSkipped({ fields }: SurveyPage, isSkipped: boolean) {
    for (const { SurveyQuestionID: id } of fields) {
      if (!isSkipped) {
        delete form.skipped[id]
        continue
      }
      form.skipped[id] = true
      delete form.model[id]
      delete form.firstAnswers[id]
      right.delete(id)
    }
  }

  function answersToSend(): SurveyAnswers {
    const answers = Object.fromEntries(Object.keys(form.model).map((id) => [id, counted(id)!]))
    for (const question of questions) {
      const answer = answers[question.SurveyQuestionID]
      if (question.Type === 'minmax' && typeof answer === 'number') answers[question.SurveyQuestionID] = roundToStep(answer, question)
    }
    return answers
  }
}
