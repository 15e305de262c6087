/*
 * Loads one survey and decides in `show` whether its start page is drawn or the member is sent on
 * to earlier results. Once `surveyStart` has set `surveyStarted`, a new context no longer loads
 * anything, and `onCompleted` ends the run by opening its results.
 */
import { reactive } from 'vue'
import type { Survey } from '#contract/Surveys'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { useInView } from '#framework/lifetime'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { openSurveyScreen } from './routes'

/** Presents a survey, and runs it once the member starts. */
export default function SurveySingleCtrl() {
  const { surveyIDLong = '' } = stateParams<{ surveyIDLong: string }>()
  const single: Load = useLoad('Surveys\\SurveySingle', { errorScreen: true, params: () => ({ surveyIDLong }), show })
  const screen = reactive({
    surveyIDLong,
    surveySingle: undefined as Survey | undefined,
    surveyStarted: false,
    single,
    get canEdit(): boolean {
      const survey = screen.surveySingle
      return !!survey?.SurveyManagement && !!root.RootData?.Individual?.FeatureSet?.AllowSurveys && !survey.Completed
    },
    surveyStart: () => void (screen.surveyStarted = true),
    onCompleted,
    SurveyShowCompleted: () => void openSurveyScreen(kind(), 'list', { completed: true }, { reload: true }),
    SurveyEdit: (create: boolean) => void openSurveyScreen(kind(), create ? 'create' : 'edit', { surveyIDLong }),
  })
  // Undefined until `show` has stored a survey. The methods above call it only when they run, so
  // it may be declared after them.
  const kind = (): Survey['Type'] | undefined => screen.surveySingle?.SurveyType.Type
  const isInView = useInView()

  // Loading again would mask a run, and might lead away from it.
  onContext(() => void (screen.surveyStarted || single.load()))
  return screen

  /** The results take this page's place in the history: Back would only be led to them again. */
  function show(survey: Survey) {
    // An available survey is presented even if it has submissions. Otherwise the last one counts:
    // of the ids `a` and `b` it is `b`. An empty or missing list gives undefined, and the page is
    // shown.
    const surveySubmissionID = survey.Available ? undefined : survey.Submissions?.at(-1)?.SurveySubmissionIDLong
    // This comes before `surveySingle` is set, so the start page isn't filled for somebody who is
    // led away. If the results can't be opened, the survey is shown after all.
    if (surveySubmissionID && openSurveyScreen(survey.SurveyType.Type, 'results', { surveySubmissionID }, { replace: true })) return
    screen.surveySingle = survey
  }

  function onCompleted(surveySubmissionID: string) {
    // A run may finish after the member has gone to another screen, and without this check they
    // would be pulled away from it.
    if (isInView()) void navigation.go('app.myhealthresults', { surveySubmissionID }, { reload: true, replace: true })
  }
}
