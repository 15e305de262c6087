/*
 * Shows the results of one submission, picked by the id in the screen's parameters. The reply of
 * the load goes through `show` into the reactive `screen`, and the getters and both navigation
 * methods read it from there, so they follow whatever was loaded last.
 */
import { reactive } from 'vue'
import { may } from '#app/Utility/may'
import type { SurveyResults } from '#contract/Surveys'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { openSurveyScreen } from './routes'

/** One submitted run of a survey. */
export default function SurveyCompleteCtrl() {
  const { surveySubmissionID = '' } = stateParams<{ surveySubmissionID: string }>()
  const results: Load = useLoad('Surveys\\GetSurveyResults', { errorScreen: true, params: () => ({ surveySubmissionID }), show })
  const screen = reactive({
    survey: undefined as SurveyResults['Survey'] | undefined,
    biometrics: {} as NonNullable<SurveyResults['Biometrics']>,
    answers: {} as SurveyResults['AnswersGrouped'],
    results,
    get hasBiometrics(): boolean {
      return Object.keys(screen.biometrics).length > 0
    },
    get hasCategories(): boolean {
      // One group alone counts as no grouping: answers under a single key give 1 > 1, which is
      // false, and a second key makes it true.
      return Object.keys(screen.answers).length > 1
    },
    get canEdit() {
      return may('actedFor', 'survey-management') && !!root.RootData?.Individual?.FeatureSet?.AllowSurveys
    },
    SurveyEdit,
    goToSurveyList,
  })
  onContext(results.load)
  return screen

  function show({ Survey, Biometrics, AnswersGrouped }: SurveyResults) {
    Object.assign(screen, { survey: Survey, biometrics: Biometrics ?? {}, answers: AnswersGrouped ?? {} })
  }

  function SurveyEdit() {
    openSurveyScreen(screen.survey?.SurveyType.Type, 'edit', { surveyIDLong: screen.survey?.SurveyIDLong })
  }

  function goToSurveyList() {
    const kind = screen.survey?.SurveyType.Type
    // `myhealth` alone names a tab for its list. Until a reply has come, `kind` is undefined and
    // the parameters stay empty.
    openSurveyScreen(kind, 'list', kind === 'myhealth' ? { tab: 'assessments' } : {})
  }
}
