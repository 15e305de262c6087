/*
 * Keeps the three lists of one kind of survey on a reactive screen, loading them with the context
 * and again whenever `surveysChanged` is sent.
 */
import { reactive } from 'vue'
import type { SurveyKind, SurveyLists } from '#contract/Surveys'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'

/** The surveys of one kind: open, answered and over. */
export default function SurveysCtrl(type: SurveyKind) {
  const list: Load = useLoad('Surveys\\SurveyList', {
    errorScreen: true,
    params: () => ({ type }),
    cacheSeconds: 600,
    // A missing list becomes an empty one, so `lists` being undefined can only mean that no reply
    // has been shown.
    show: (lists) => (screen.lists = { Available: lists?.Available ?? [], Completed: lists?.Completed ?? [], Past: lists?.Past ?? [] }),
  })
  const screen = reactive({
    /** Nothing until the first reply. */
    lists: undefined as SurveyLists | undefined,
    list,
  })

  onContext(list.load)
  on('surveysChanged', list.load)
  return screen
}
