import { hasOwnAnswers, usualOptions } from '#app/Utility/answerOptions'
import { isEmpty } from '#app/Utility/records'
import { hasLostItsAnswer, questionsNamedBy } from '#contract/hideRules'
import { twoWays } from '#contract/questions'
import type { QuestionType } from '#contract/Surveys'
import type { EditablePage, EditableQuestion, EditableSurvey } from '#contract/SurveyEditing'
import { dayjs, formatDate } from '#framework/dates'

/** A deleted question stays in its list, so that the save can tell the server. */
export const shownQuestions = (questions: EditableQuestion[]) => questions.filter(({ IsDeleted }) => !IsDeleted)
export const pageHasSurveyQuestions = (page: EditablePage) => shownQuestions(page.SurveyQuestions).length > 0

/** The pages that stay, and that some people are spared for their answers to these questions. */
export function pagesHiddenBy({ SurveyPages }: EditableSurvey, questions: EditableQuestion[]) {
  const ids = questions.map(({ SurveyQuestionID }) => SurveyQuestionID)
  const stays = (page: EditablePage) => shownQuestions(page.SurveyQuestions).some((each) => !questions.includes(each))
  return (SurveyPages ?? []).filter(pageHasSurveyQuestions).flatMap((page, index) => {
    return stays(page) && questionsNamedBy(page.HideExpression).some((id) => ids.includes(id)) ? `Page ${index + 1}` : []
  })
}

/** The pages whose rule asks for an answer that comes no earlier. A save drops such a rule. */
export function pagesWithoutRule(all: EditablePage[]) {
  const pages = all.filter(pageHasSurveyQuestions)
  return pages.filter(({ HideExpression }, index) => {
    const toCome = pages.slice(index).flatMap((page) => shownQuestions(page.SurveyQuestions).map((each) => each.SurveyQuestionID))
    return questionsNamedBy(HideExpression).some((id) => toCome.includes(id))
  })
}

/** Those whose rule a save drops because an answer was reworded or its question has another type. */
export const pagesWithLostAnswers = (before: EditablePage[], after: EditablePage[]) =>
  after.filter(pageHasSurveyQuestions).flatMap((page, index) => (hasLostItsAnswer(page, before, after) ? `Page ${index + 1}` : []))

export function createNewSurveyQuestion({ SurveyID }: EditableSurvey, page: EditablePage) {
  const question: EditableQuestion = { SurveyIDLong: SurveyID, Question: '', Type: 'yes_no', editQuestion: true, IsDeleted: false }
  page.SurveyQuestions.push({ ...question, AnswerOptions: usualOptions(question) })
}

export function editSurveyQuestion(question: EditableQuestion) {
  question.scorable = !!question.AnswerOptions?.some((option) => option?.correct)
  question.notes = !!question.AnswerOptions?.some((option) => option?.notes)
  if (isEmpty(question.AnswerOptions) && twoWays[question.Type]) question.AnswerOptions = usualOptions(question)
  question.editQuestion = true
}

export const saveSurveyQuestion = (question: EditableQuestion) => void (question.editQuestion = false)
/** A picture needs no words. */
export const lacksText = ({ Question, Subtext, Type }: EditableQuestion) =>
  Type !== 'image' && ![Question, Subtext].some((text) => text?.trim())

export const addPageTitle = (page: EditablePage) => void (page.editTitle = true)

/** What was typed as answers fits both types that have some of their own. */
export function updateQuestionType(question: EditableQuestion, before: QuestionType) {
  const keepsAnswers = ['dateselect', 'datepicker', 'image'].includes(question.Type) || [question, { Type: before }].every(hasOwnAnswers)
  if (!keepsAnswers) question.AnswerOptions = usualOptions(question)
}

function moveItem<Item>(list: Item[], from: number, to: number) {
  ;[list[from], list[to]] = [list[to]!, list[from]!]
}

/** Positions count the shown questions; deleted ones keep their places. */
const moveBy = (step: number) => (questions: EditableQuestion[], position: number) => {
  const shown = shownQuestions(questions)
  const [one, other] = [shown[position], shown[position + step]]
  if (one && other) moveItem(questions, questions.indexOf(one), questions.indexOf(other))
}
export const listItemUp = moveBy(-1)
export const listItemDown = moveBy(1)

export const hasValidDates = ({ StartDate, EndDate }: EditableSurvey) => !!StartDate && !(EndDate && dayjs(EndDate).isBefore(StartDate))

export const startInWords = ({ StartDate }: EditableSurvey) => formatDate(StartDate, 'M/D/YYYY h:mm a')

/** A copy for the server: the open editors stay as they are if it refuses. */
export const formatSurveyForSave = (survey: EditableSurvey): EditableSurvey => ({
  ...survey,
  DateDescription: survey.DateDescription || startInWords(survey),
  SurveyPages: (survey.SurveyPages ?? []).map((page, place) => ({
    ...page,
    SortOrder: place + 1,
    SurveyQuestions: page.SurveyQuestions.map((question, index) => ({
      ...question,
      SortOrder: index + 1,
      scorable: undefined,
      notes: undefined,
    })),
  })),
})

const dayPattern = 'ddd MMM D, YYYY'
export const GetSurveyStartFormattedDate = ({ StartDate }: EditableSurvey) => formatDate(StartDate, dayPattern)
export const GetSurveyEndFormattedDate = ({ EndDate }: EditableSurvey) => formatDate(EndDate, dayPattern) || 'the end of time.'

export const scaleHint = ({ SubType }: EditableQuestion) => (SubType ? `(${SubType} scale)` : '(scale of 1-5)')
