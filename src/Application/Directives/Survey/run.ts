import { reactive, ref } from 'vue'
import { ruleHolds } from '#contract/hideRules'
import { isAnswer, isSpecial } from '#contract/questions'
import type { Answer, Survey, SurveyAnswers, SurveyInfo, SurveyPage, SurveyQuestion } from '#contract/Surveys'
import { utility } from '#app/Utility'
import { after } from '#framework/timers'
import { showsNothing } from '../SurveyPage/checks'
import { createForm } from './form'

export type SurveyRun = ReturnType<typeof startRun>

export interface RunOptions {
  /** The run works on this very record, unless it is empty. */
  prefilled?: SurveyAnswers
  /** There is no submit page: the last page stays. */
  compact?: boolean
  /** A page of one question was answered, and is about to move on by itself. */
  onAdvance?: () => void
}

/** Long enough to see one's choice. */
const advanceDelay = 500

/** One tap is the whole answer. */
const settles = ({ Type }: SurveyQuestion, answer: Answer | undefined) =>
  isSpecial(answer) || (isAnswer(answer) && ['yes_no', 'true_false', 'fivescale', 'multiple_choice', 'image'].includes(Type))

/** One way through a survey, from page to page. */
export function startRun(survey: Survey, { Pages, SurveyQuestions, StartTime: startTime }: SurveyInfo, options: RunOptions = {}) {
  const { prefilled = {}, compact, onAdvance } = options
  const form = createForm(survey, SurveyQuestions, Object.keys(prefilled).length ? prefilled : {})
  const pages = shownPages(Pages, form.model)
  const currentIndex = ref(0)
  let turns = 0
  let stopAdvance = () => {}
  const run = reactive({
    survey,
    pages,
    form,
    startTime,
    currentIndex,
    get currentPage() {
      return pages[currentIndex.value]!
    },
    /** "Next" has to wait. */
    get isBlocked(): boolean {
      return run.currentPage.fields.some(form.blocks)
    },
    /** The question in view, if it has its page to itself. */
    get onlyQuestion(): SurveyQuestion | undefined {
      return !form.submitPage && run.currentPage.fields.length === 1 ? run.currentPage.fields[0] : undefined
    },
    answer,
    nextPage,
    previousPage,
    end: () => stopAdvance(),
  })
  advanceLater()
  return run

  function answer(question: SurveyQuestion, given: Answer | undefined) {
    form.setAnswer(question, given)
    advanceLater()
  }

  function advanceLater() {
    stopAdvance()
    const question = run.onlyQuestion
    if (!question || !settles(question, form.model[question.SurveyQuestionID])) return
    const answeredAt = turns
    stopAdvance = after(advanceDelay, () => {
      onAdvance?.()
      if (turns === answeredAt) nextPage()
    })
  }

  function nextPage() {
    if (form.submitPage || run.isBlocked) return
    form.finishPage(run.currentPage)
    if (!turn(1) && !compact) form.submitPage = true
  }

  function previousPage() {
    if (form.submitPage) form.submitPage = false
    else turn(-1)
  }

  /** Shows the nearest page in that direction that applies; false when there is none. */
  function turn(direction: 1 | -1) {
    turns++
    for (let index = currentIndex.value + direction; pages[index]; index += direction) {
      const hidden = isHidden(pages[index]!)
      form.setSkipped(pages[index]!, hidden)
      if (hidden) continue
      form.dropUnreadable(run.currentPage)
      currentIndex.value = index
      return true
    }
    return false
  }

  function isHidden({ hide }: SurveyPage) {
    const { currentPage, currentIndex } = run
    try {
      return ruleHolds(hide, { form, survey, pages, currentPage, currentIndex, startTime, firstAnswers: form.firstAnswers })
    } catch (error) {
      utility.Error(error, { SurveyID: survey.SurveyID, rule: hide })
      return false
    }
  }
}

/** Without those on which nothing would show. */
function shownPages(pages: SurveyPage[], answers: SurveyAnswers) {
  const shown = pages.filter(
    ({ HeaderHTML, fields }) => HeaderHTML || !fields.every((each) => showsNothing(each, answers[each.SurveyQuestionID])),
  )
  return shown.length ? shown.map((page, index) => (index ? page : { ...page, first: true })) : pages
}
