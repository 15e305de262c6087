import { reactive } from 'vue'
import type { SurveyKind, SurveyLists } from '#contract/Surveys'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { routes } from './routes'

/** The surveys of one kind: open, answered and over. */
export default function SurveysCtrl(type: SurveyKind) {
  const list: Load = useLoad('Surveys\\SurveyList', {
    errorScreen: true,
    params: () => ({ type }),
    cacheSeconds: 600,
    show: (lists) => (screen.lists = { Available: lists?.Available ?? [], Completed: lists?.Completed ?? [], Past: lists?.Past ?? [] }),
  })
  const screen = reactive({
    /** Nothing until the first reply. */
    lists: undefined as SurveyLists | undefined,
    list,
  })

  // The screen being left hears of the entry too.
  const getSurveysList = () => void (navigation.current.name === routes[type].list && list.load())
  onContext(getSurveysList)
  on('viewEnter', getSurveysList)
  on('surveysChanged', getSurveysList)
  return screen
}
