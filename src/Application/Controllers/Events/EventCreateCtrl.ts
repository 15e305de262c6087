import type { EventSeries } from '#contract/Events'
import { dayjs } from '#framework/dates'
import { on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import EditEventCtrl from './EditEventCtrl'
import { newSeries } from './editing'
import { formatEventSeriesForSave, liveOccurrences, loadedSeries, type LoadedSeries } from './series'

/** Creates a series in three steps. Each step's form checks its own fields before `onNext`. */
export default function EventCreateCtrl() {
  const screen = Object.assign(EditEventCtrl(), {
    pagestep: 1,
    preview: undefined as LoadedSeries | undefined,
    onNext,
    onBack: (): void => void screen.pagestep--,
    onCreateAndViewAdvancedOptions: () => create('app.events.edit'),
  })
  /** The contact that nobody has typed; null in a series that brought its own. */
  let offeredContact: string | null | undefined

  start(stateParams<{ eventSeries: EventSeries | null }>().eventSeries)
  on('rootDataReady', offerContact)
  return screen

  function start(model?: EventSeries | null): void {
    const series = newSeries(model)
    Object.assign(screen, { eventSeries: series, hasMultipleOccurrences: series.NumActiveOccurrences > 1, pagestep: 1 })
    screen.LoadInvitees(series)
    offeredContact = model ? null : undefined
    offerContact()
  }

  function offerContact(): void {
    const series = screen.eventSeries!
    const isEdited = screen.isEdited()
    if (series.Contact === offeredContact) series.Contact = offeredContact = root.RootData?.Individual?.FullName
    if (!isEdited) screen.LoadInvitees(series)
  }

  async function onNext(): Promise<void> {
    if (screen.pagestep === 3) return create('app.event')
    if (screen.pagestep === 2) screen.preview = previewOf(formatEventSeriesForSave(screen.eventSeries!))
    screen.pagestep++
  }

  async function create(next: 'app.event' | 'app.events.edit'): Promise<void> {
    const created = await screen.store(true)
    if (!created) return
    // Neither this kept screen nor its place in the history may offer the same series again.
    await navigation.go(next, { eventSeriesIDLong: created.EventSeriesIDLong }, { replace: true })
    start()
  }
}

function previewOf(series: LoadedSeries) {
  const isAmongInvitees = !series.InviteOnly || !!series.InviteeIDs?.includes(root.RootData!.Individual!.EmployeeID)
  const Invited = isAmongInvitees && dayjs().isAfter(series.InviteDate)
  return loadedSeries({ ...series, Invited, EventOccurrences: liveOccurrences(series) })
}
