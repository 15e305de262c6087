/*
 * Edits one stored series on top of `CommonEventCtrl`, whose hooks hand each loaded series to this
 * code. `LoadInvitees` records two baselines: `base` for merging with what is stored at the time
 * of a save, and `asShown` for telling whether anything was typed. A save goes from
 * `SaveEventSeries` through `store`, `toSend` and `write`, and its reply becomes the new baseline.
 * The other writes share `write`, except for deletion.
 */
import { computed } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { createBase } from '#app/Services/Forms/base'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { orTold, readStep } from '#app/Services/Forms/steps'
import { useCommunications } from '#app/Services/Triggers/useCommunications'
import { createDraft } from '#app/Services/UIKit/draft'
import { deleteRecord, isRefused } from '#app/Services/UIKit/deleteRecord'
import { maskedCall, type CallOptions } from '#app/Services/UIKit/maskedCall'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import type { EventSeries } from '#contract/Events'
import type { MemberListParams } from '#contract/Pickers'
import { broadcast } from '#framework/events'
import { useLeave } from '#framework/leave'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import CommonEventCtrl from './CommonEventCtrl'
import { bookedAmongRemoved, bringBack, ensureOccurrence, isOver, questionAbout, questionAboutDeletion, wasOver } from './editing'
import { entriesOf, formatEventSeriesForSave, loadedSeries, moveEnds, type LoadedSeries } from './series'

/** Changes a series. The wizard builds on it. */
export default function EditEventCtrl() {
  const ui = service('UI')
  const leave = useLeave()
  // The hooks are hoisted functions that use `base` and `screen`, constants set further down. They
  // must not run before this setup has passed those lines.
  const common = CommonEventCtrl({ LoadInvitees, LoadCommunications, isEdited })
  const { eventSeriesIDLong } = common
  const base = createBase<EventSeries>()
  // One draft for each kind of write, so renewing the one for saves leaves the others alone.
  const drafts = { save: createDraft(), duplicate: createDraft(), triggers: createDraft() }
  const tabs: TabScreen = { tablist: { info: { index: 0 }, invitations: { index: 1 }, communications: { index: 2 } }, active: 0 }

  // `Object.assign` extends the reactive object itself, so `screen` and `common` are the same and
  // what `CommonEventCtrl` writes later shows here.
  const screen = Object.assign(common, tabs, {
    cyberFilterCtrl: {} as CyberFilterControl,
    params: undefined as MemberListParams | undefined,
    messagegood: '',
    communications: useCommunications('Events\\EventCommunicationList', () => ({ eventSeriesIDLong })),
    LoadInvitees,
    isEdited,
    store,
    SaveEventSeries,
    // The arrow function puts off reading `tooLate`, which is declared only below.
    isTooLate: () => tooLate.value,
    EventView,
    DuplicateEventSeries,
    DeleteEventSeries,
    AdminTriggersEventSeries,
  })

  /** It would be over at once. One that is stored as over can still be corrected. */
  const tooLate = computed(
    () => !!screen.eventSeries && isOver(screen.eventSeries) && !(eventSeriesIDLong && wasOver(base.loaded!, screen.eventSeries)),
  )

  // A kept editor holds on to what was typed; without that it shows what is stored by now.
  let asShown: EventSeries | undefined
  onReturn(() => eventSeriesIDLong && !isEdited() && reload())
  keepEntries(isEdited)
  return screen

  // False until a series has been shown, which lets the first reply through. After that a reply is
  // dropped while there are edits.
  function isEdited(): boolean {
    return !!asShown && !isSame(screen.eventSeries, asShown)
  }

  function reload(): void {
    // The load keeps replies for 600 seconds, so without this the reload could bring back the old
    // one.
    service('UnifyAPI').ClearCachedData('Events\\EventSingle', { eventSeriesIDLong })
    void screen.load()
  }

  function LoadInvitees(series: LoadedSeries): void {
    base.open(entriesOf(series))
    // The baseline is taken from the result of `ensureOccurrence`, so an occurrence added there is
    // no edit. It has to be a copy, or typing would change both sides of the comparison.
    asShown = copyOf(ensureOccurrence(series))
    screen.params = { action: 'browse-event', ...(series.EventSeriesIDLong && { eventSeriesIDLong: series.EventSeriesIDLong }) }
  }

  function LoadCommunications(): void {
    void screen.communications.list.load()
  }

  /** A refusal is told after `sorry`. It too may show that what we have is old. */
  async function write<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, options: CallOptions, sorry = '') {
    const reply = await maskedCall(endpoint, params, { ...options, quiet: true })
    // Comes before the reply is looked at, so it also happens after a refusal or when no reply
    // came.
    broadcast('eventsChanged')
    if (reply && !reply.success) ui.ShowAlert(sorry + (reply.message ?? ''))
    return reply?.success ? reply : undefined
  }

  /** What a save sends: the series as it is stored now, with what was changed here. */
  async function toSend() {
    // A new series is sent as typed. One with an ID is read again first, and the merge uses three
    // versions: as loaded, as stored now and as on screen.
    let edited: EventSeries = screen.eventSeries!
    if (eventSeriesIDLong) {
      const now = await readStep('Events\\EventSingle', { eventSeriesIDLong })
      // `base` was opened with `entriesOf` too, so all three versions have the same shape.
      const [theirs, mine] = [loadedSeries(now), screen.eventSeries!].map(entriesOf) as [EventSeries, EventSeries]
      edited = moveEnds(base.toSend(theirs, mine), base.loaded!, theirs, mine)
    }
    return { ...formatEventSeriesForSave(edited), cyberFilters: await screen.cyberFilterCtrl.rowsToSave?.() }
  }

  /** Gives the series as the server has stored it. */
  async function store(forceSave: boolean): Promise<EventSeries | undefined> {
    // If this gives nothing, there are no canceled times to ask about and the check below ends the
    // save.
    let eventSeries = await orTold(toSend())
    const canceled = eventSeries ? bookedAmongRemoved(eventSeries) : []
    if (canceled.length) {
      // Yes goes on, no puts the removed times back, and closing the question (undefined) leaves
      // them removed on screen. Both of the latter send nothing.
      const isWanted = await ui.Confirm(questionAbout(canceled), 'Cancel Booked Times')
      if (isWanted === false) bringBack(screen.eventSeries!, canceled)
      // What a colleague has saved since the question stays.
      eventSeries = isWanted ? await orTold(toSend()) : undefined
    }
    if (!eventSeries) return
    // Taken from the first reading, the one that was asked about. If the question named times 7
    // and 9, just these are sent, even when the second reading finds 12 booked as well.
    const canceledIDs = canceled.map((each) => each.EventOccurrenceID!)
    const options = { message: 'Saving Event...', draft: drafts.save }
    const sorry = 'Sorry! There was a problem saving this Event! '
    return (await write('Events\\EventSeriesSave', { eventSeries, forceSave, canceledIDs }, options, sorry))?.payload
  }

  async function SaveEventSeries(force: boolean): Promise<boolean> {
    screen.messagegood = ''
    // Stops before anything is read or sent, and the false keeps `EventView` from leaving the
    // editor.
    if (tooLate.value) {
      ui.ShowAlert('All times of this event have ended. Please correct them before you save.')
      return false
    }
    const stored = await store(force)
    if (!stored) return false
    show(stored)
    screen.messagegood = 'Your changes have been saved.'
    return true
  }

  function show(stored: EventSeries): void {
    // Called directly, this skips the `isEdited` check that guards loaded replies. It replaces the
    // series and, through `LoadInvitees`, both baselines, so nothing counts as edited afterwards.
    screen.processEventPayload(stored)
    screen.cyberFilterCtrl.refresh?.()
  }

  async function EventView(): Promise<void> {
    const isWanted = await ui.Confirm('Do you want to save your changes first?', 'Save Changes')
    // Closing the question stays here, and so does a save that failed or was declined, so what was
    // typed is not lost.
    if (isWanted === undefined || (isWanted && !(await SaveEventSeries(true)))) return
    if (!isWanted) {
      // This screen is kept.
      show(screen.stored!)
      drafts.save.renew()
    }
    screen.messagegood = ''
    await navigation.go('app.event', { eventSeriesIDLong })
  }

  async function DuplicateEventSeries() {
    if (!(await ui.Confirm('Are you sure you want to duplicate this event?', 'Duplicate Event Series'))) return
    // The payload is the ID of the copy, not a series as after a save. Declining the next question
    // leaves the copy stored and this editor open.
    const copy = (await write('Events\\EventSeriesDuplicate', { eventSeriesIDLong }, { draft: drafts.duplicate }))?.payload
    if (copy && (await ui.Confirm('Event successfully duplicated. Edit event now?', 'Event Duplicated')))
      await navigation.go('app.events.edit', { eventSeriesIDLong: copy }, { reload: true })
  }

  async function DeleteEventSeries() {
    if (!(await ui.Confirm(questionAboutDeletion(screen.eventSeries!), 'Delete Event Series'))) return
    const isGone = await deleteRecord(
      'Events\\EventSeriesDelete',
      { eventSeriesIDLong },
      {
        message: 'Deleting Event...',
        sorry: 'Sorry! There was a problem deleting this Event! ',
        changes: ['eventsChanged'],
        // Asks for the series itself: a refused reading counts as a sign that it is gone.
        isGone: () => isRefused('Events\\EventSingle', { eventSeriesIDLong }),
      },
    )
    if (isGone) await leave('app.events', { eventsListRefreshRequired: true }, { reload: true })
  }

  async function AdminTriggersEventSeries() {
    if (!(await ui.Confirm('Are you sure you want to run triggers for this event series?', 'Event Triggers'))) return
    // The notice appears only once the server has agreed; a refusal has already been told by
    // `write`, here without an opening apology.
    if (await write('Events\\AdminTriggersEventSeries', { eventSeriesIDLong }, { draft: drafts.triggers }))
      ui.ShowAlert(
        `Your Trigger run has been scheduled. You will receive an email at ${root.RootData?.RealIndividual?.Email} once it's done`,
      )
  }
}
