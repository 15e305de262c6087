import { onScopeDispose } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import type { EventSeries } from '#contract/Events'
import { dayjs } from '#framework/dates'
import { useLeave } from '#framework/leave'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import EditEventCtrl from './EditEventCtrl'
import { invitationLike, newSeries } from './editing'
import { begunRuns, formatEventSeriesForSave, liveOccurrences, loadedSeries, type LoadedSeries } from './series'

/** Creates a series in three steps. Each step's form checks its own fields before `onNext`. */
export default function EventCreateCtrl() {
  const leave = useLeave()
  const screen = Object.assign(EditEventCtrl(), {
    pagestep: 1,
    preview: undefined as LoadedSeries | undefined,
    onNext,
    onBack: (): void => void screen.pagestep--,
    onCreateAndViewAdvancedOptions: () => create('app.events.edit'),
  })
  const { eventSeries: model } = stateParams<{ eventSeries: EventSeries | null }>()
  const series = newSeries(model)
  Object.assign(screen, { eventSeries: series, hasMultipleOccurrences: series.NumActiveOccurrences > 1 })
  screen.LoadInvitees(series)
  /** The contact that nobody has typed; null in a series that brought its own. */
  let offeredContact: string | null | undefined = model ? null : undefined
  /** The date of a series that runs again follows its times, until somebody chooses another. */
  let offeredInvitation = model?.InviteDate
  onContext(offerContact)
  if (model) {
    const run = { of: model, isEdited: screen.isEdited }
    begunRuns.add(run)
    onScopeDispose(() => begunRuns.delete(run))
  }
  return screen

  function offerContact(): void {
    const series = screen.eventSeries!
    if (series.Contact !== offeredContact) return
    const isEdited = screen.isEdited()
    series.Contact = offeredContact = root.RootData?.Individual?.FullName
    if (!isEdited) screen.LoadInvitees(series)
  }

  function offerInvitation(): void {
    const series = screen.eventSeries!
    if (model && series.InviteDate === offeredInvitation) series.InviteDate = offeredInvitation = invitationLike(model, series)
  }

  async function onNext(): Promise<void> {
    if (screen.pagestep === 3) return create('app.event')
    if (screen.pagestep === 1) offerInvitation()
    if (screen.pagestep === 2) screen.preview = previewOf(formatEventSeriesForSave(screen.eventSeries!))
    screen.pagestep++
  }

  async function create(next: 'app.event' | 'app.events.edit'): Promise<void> {
    const created = await screen.store(true)
    // Neither this kept screen nor its place in the history may offer the same series again.
    if (created) await leave(next, { eventSeriesIDLong: created.EventSeriesIDLong })
  }
}

function previewOf(series: LoadedSeries) {
  const isAmongInvitees = !series.InviteOnly || !!series.InviteeIDs?.includes(root.RootData!.Individual!.EmployeeID)
  const Invited = isAmongInvitees && dayjs().isAfter(series.InviteDate)
  return loadedSeries({ ...series, Invited, EventOccurrences: liveOccurrences(series) })
}
