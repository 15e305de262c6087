/*
 * Loads event series through one cached list and sorts each reply into registered, available and
 * completed ones. The context hook and eventsChanged go through getEventsList, while a comeback
 * refreshes the list directly; show receives the replies and fills the reactive screen. Until show
 * has sorted a reply, loading stays true and isEmpty therefore false.
 */
import { computed, reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { onComeback } from '#app/Services/UIKit/onComeback'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { EventSummary } from '#contract/Events'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { managesEvents } from './series'

const onPhone = Environment.purpose === 'mobile'

/** The series that a member has registered for, may join, and has behind them. */
export default function EventsCtrl() {
  const { completed, eventsListRefreshRequired } = stateParams<{ completed: boolean; eventsListRefreshRequired: boolean }>()
  const list: Load = useLoad('Events\\EventList', { errorScreen: true, cacheSeconds: 600, show })

  const screen = reactive({
    eventSeries: [] as EventSummary[],
    eventSeriesAvailable: [] as EventSummary[],
    eventSeriesCompleted: [] as EventSummary[],
    /** Until a reply has been sorted into the lists. */
    loading: true,
    showCompleted: false,
    showCompletedLink: computed((): boolean => !screen.showCompleted && screen.eventSeriesCompleted.length > 0),
    isEmpty: computed(
      (): boolean =>
        !screen.loading && !screen.eventSeries.length && !screen.eventSeriesAvailable.length && !screen.eventSeriesCompleted.length,
    ),
    list,
    getEventsList,
    EventShowCompleted: () => void (screen.showCompleted = !screen.showCompleted),
  })

  onContext(() => getEventsList(eventsListRefreshRequired))
  on('eventsChanged', getEventsList)
  onComeback(list.refresh)
  return screen

  // Each call puts showCompleted back to the screen's parameter and so undoes the member's toggle;
  // list.refresh bypasses this.
  function getEventsList(refresh = false) {
    screen.showCompleted = !!completed
    // Clearing has to come before the load, or a reply up to 600 seconds old could answer it.
    if (refresh) service('UnifyAPI').ClearCachedData('Events\\EventList', '*')
    void list.load()
  }

  function show(all: EventSummary[]) {
    // This returns before loading is cleared, so the lists stay untouched while the event opens.
    if (all.length === 1 && !screen.showCompleted && !managesEvents()) return openInPlace(all[0]!)
    const current = all.filter((each) => !each.Completed)
    screen.eventSeries = current.filter((each) => each.Registered)
    screen.eventSeriesAvailable = current.filter((each) => !each.Registered)
    // The filter makes a new array, so reverse leaves the order of the reply alone.
    screen.eventSeriesCompleted = all.filter((each) => each.Completed).reverse()
    // With two completed series and no current one, the completed show at once; otherwise the
    // value stays as it was.
    screen.showCompleted ||= !current.length
    screen.loading = false
  }
}

/** A lone series takes the list's place in the history, or Back would lead to it again and again. */
function openInPlace({ EventSeriesIDLong: eventSeriesIDLong }: EventSummary) {
  if (onPhone) navigation.startAnew({ disableAnimate: true })
  void navigation.go('app.event', { eventSeriesIDLong, ...(onPhone && { noback: true }) }, { replace: true })
}
