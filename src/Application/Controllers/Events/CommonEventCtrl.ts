import { reactive, watch } from 'vue'
import { onComeback } from '#app/Services/UIKit/onComeback'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { EventSeries } from '#contract/Events'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { loadedSeries, type LoadedSeries } from './series'

/** What a host does with each series that the server sends. */
export interface EventHooks {
  LoadInvitees?(series: LoadedSeries): void
  LoadCommunications?(series: LoadedSeries): void
  /** What was typed is not replaced by a reply. */
  isEdited?(): boolean
}

export interface Booking {
  /** The member has asked for another time. */
  changeAppointment: boolean
  /** The time that is tapped and not yet confirmed. */
  pendingOccurrenceID: number | null
}

/** What every screen of one series shares: it loads the series that the address names, if it names one. */
export default function CommonEventCtrl(hooks: EventHooks = {}) {
  const { eventSeriesIDLong = '' } = stateParams<{ eventSeriesIDLong: string }>()
  const single: Load = useLoad('Events\\EventSingle', {
    errorScreen: true,
    params: () => ({ eventSeriesIDLong }),
    cacheSeconds: 600,
    show: (payload) => void (hooks.isEdited?.() || processEventPayload(payload)),
  })

  const screen = reactive({
    eventSeriesIDLong,
    eventSeries: undefined as LoadedSeries | undefined,
    /** As the server last sent it. */
    stored: undefined as EventSeries | undefined,
    loading: true,
    eventSeriesFail: false,
    hasMultipleOccurrences: false,
    vm: { changeAppointment: false, pendingOccurrenceID: null } as Booking,
    processEventPayload,
    load,
    refresh,
  })

  // Once for each member: another load would take back the tick at the terms.
  watch(
    () => root.RootData?.Individual?.EmployeeID,
    (member) => member && eventSeriesIDLong && load(),
    { immediate: true },
  )
  // A new series has nothing to load, and one that still loads would lose the word on how that ended.
  onComeback(() => screen.stored && refresh())
  return screen

  async function load() {
    await single.load()
    screen.loading = single.loading
    screen.eventSeriesFail = single.failed
  }

  /** Finds out what is stored; the tick at the terms stays, and their text open. */
  async function refresh() {
    const before = screen.eventSeries
    if (!(await single.refresh())) return
    const { TermsAgree, TermsShow, TermsFullText } = before ?? {}
    Object.assign(screen.eventSeries!, { TermsAgree, TermsShow, TermsFullText })
  }

  function processEventPayload(payload: EventSeries) {
    screen.stored = payload
    screen.eventSeries = loadedSeries(payload)
    screen.hasMultipleOccurrences = payload.EventOccurrences.length > 1
    hooks.LoadInvitees?.(screen.eventSeries)
    hooks.LoadCommunications?.(screen.eventSeries)
  }
}
