import { onScopeDispose, shallowReactive, watch, type ShallowRef } from 'vue'
import { optionsOf } from '#contract/questions'
import type { SurveyAnswers, SurveyInfo, SurveyPage, SurveyQuestion } from '#contract/Surveys'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import type { Fact } from '#app/Services/MobileUnifyAPI/staleAfter'
import { asText } from '#app/Services/UIKit/asText'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { service } from '#framework/modules'
import { settings } from '#settings'
import type { SurveyForm } from './form'
import { setUpHotkeys } from './hotkeys'
import { startRun, type SurveyRun } from './run'

export interface SurveyAttributes {
  /** Read once: for another survey, create the element anew. */
  surveyIdLong: string | undefined
  /** Answers to start from. Unless it is empty, the host finds every later answer in it. */
  prefilledQuestions?: SurveyAnswers
  hidePrivacy?: boolean
  /** The first question takes the focus, as from a button that has made way for it. */
  autofocus?: boolean
}

interface Host {
  element: Readonly<ShallowRef<HTMLElement | null>>
  compact?: boolean
  /** Whether the answers go out as soon as a page moves on by itself. */
  submitsAtOnce?: () => boolean
  onCompleted(submissionID: string): void
}

const whereToLook = 'Your answers are still here: please check your connection and send them again.'

/** What decides whether an answer still fits. The server may note more of a question, such as at a save. */
function asAsked(question: SurveyQuestion) {
  const { SurveyQuestionID, Type, Question, SubOptions, Min, Max, AllowNotSure, AllowNoResponse } = question
  const options = optionsOf(question).map(({ name }) => name)
  return { SurveyQuestionID, Type, Question, SubOptions, Min, Max, AllowNotSure, AllowNoResponse, options }
}

/** Takes a member through one survey, for the full element and the compact one. */
export default function SurveyCtrl({ surveyIdLong: surveyIDLong = '', prefilledQuestions, autofocus }: SurveyAttributes, host: Host) {
  const info: Load = useLoad('Surveys\\GetSurveyInfo', { params: () => ({ surveyIDLong }), show: setUpForm })
  const runner = shallowReactive({
    /** Nothing until the survey has loaded. */
    run: undefined as SurveyRun | undefined,
    /** The answers are on their way, or have arrived. */
    isSent: false,
    info,
    submitSurveyWrapper,
  })
  const draft = createDraft()
  let isAsking = false
  let given: SurveyAnswers | undefined
  let pages: SurveyPage[] | undefined

  if (surveyIDLong) void info.load()
  setUpHotkeys(
    () => host.element.value,
    () => (runner.isSent ? undefined : runner.run),
  )
  watch(
    () => runner.run && `${runner.run.currentIndex} ${runner.run.form.submitPage}`,
    (_, before) => showPage(!!before),
    { flush: 'post' },
  )
  onScopeDispose(() => runner.run?.end())
  // The compact one is a question or two.
  if (!host.compact) keepEntries(() => !runner.isSent && !isSame(given, runner.run?.form.model))
  return runner

  function setUpForm(payload: SurveyInfo | undefined) {
    if (!payload?.Survey || !payload.Pages?.length) return void (info.failed = true)
    const { run: before } = runner
    if (before && isSame(pages, payload.Pages)) return
    before?.end()
    pages = payload.Pages
    const onAdvance = () => void (host.submitsAtOnce?.() && submitSurvey())
    const run = (runner.run = startRun(payload.Survey, payload, { prefilled: prefilledQuestions, compact: host.compact, onAdvance }))
    given = copyOf(run.form.model)
    if (before) takeAnswers(before.form, run.form)
  }

  /** Whoever has to start anew finds their answers to the questions that are still the same. */
  function takeAnswers({ questions, answersToSend }: SurveyForm, form: SurveyForm) {
    const answers = answersToSend()
    for (const question of form.questions)
      if (questions.some((each) => isSame(asAsked(each), asAsked(question)))) form.setAnswer(question, answers[question.SurveyQuestionID])
  }

  /** Brings the top of a new page into sight. What had the focus has gone with the page before. */
  function showPage(wasTurned: boolean) {
    const element = host.element.value
    const area = element?.closest('.modal-body, .screen')
    if (!element || !area) return
    const above = area.getBoundingClientRect().top + 24 - element.getBoundingClientRect().top
    if (above > 0) area.scrollTop -= above
    if (wasTurned) element.querySelector<HTMLElement>('[tabindex="-1"]')?.focus({ preventScroll: true })
    else if (autofocus) focusQuietly(element.querySelector('.question'))
  }

  async function submitSurveyWrapper() {
    if (isAsking || runner.isSent) return
    isAsking = true
    const isFinished = await service('UI').Confirm("Are you sure you're finished?", `Submit ${asText(runner.run!.survey.Name)}`)
    isAsking = false
    if (isFinished) await submitSurvey()
  }

  async function submitSurvey() {
    if (runner.isSent) return
    runner.isSent = true
    const { form, survey, startTime } = runner.run!
    // Any other survey may earn something.
    const changes: Fact[] = surveyIDLong === settings.dismissalSurveyIDLong ? ['surveysChanged'] : ['surveysChanged', 'activitiesChanged']
    const reply = await maskedCall(
      'Surveys\\SubmitSurvey',
      { surveyIDLong, answers: JSON.parse(JSON.stringify(form.answersToSend())) as SurveyAnswers, startTime, score: form.score },
      {
        message: `Submitting ${survey.Name}...`,
        mask: host.compact ? false : undefined,
        onFailure: unanswered(whereToLook),
        draft,
        changes,
        // It may have been changed since it was begun.
        findOut: info.refresh,
      },
    )
    if (reply?.success) host.onCompleted(reply.payload!.SubmissionID)
    else runner.isSent = false
  }
}

/** Not its field, whose keyboard would cover the question on a phone. */
function focusQuietly(question: HTMLElement | null) {
  question?.setAttribute('tabindex', '-1')
  question?.focus({ preventScroll: true })
}
