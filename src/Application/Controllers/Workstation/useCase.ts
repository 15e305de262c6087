import { computed, reactive, shallowRef } from 'vue'
import { useActiveWorkload } from '#app/Controllers/Console/workload'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import type { Fact } from '#app/Services/MobileUnifyAPI/staleAfter'
import { actAs } from '#app/Services/Portal/actAs'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { may } from '#app/Utility/may'
import { escapeHTML } from '#app/Utility/texts'
import type { Permission } from '#contract/access'
import type { ParamsOf } from '#contract/endpoints'
import { endpointFor, type Case, type EndpointFor, type RecordName, type RecordOf } from '#contract/Workstation'
import { broadcast } from '#framework/events'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { useDocWindow } from './docWindow'
import { useItemPlace } from './places'

export interface CaseOptions<Row, Entries> {
  /** Of those who decide such cases, and to whom one can be assigned. */
  permission: Permission
  /** What "Submit" sends. With nothing, nothing is sent: say why first. */
  entries?: (record: Row) => Entries | undefined | Promise<Entries | undefined>
  /** There is something to submit. */
  canAccept?: (record: Row) => boolean
  /** If `IsWorked` doesn't tell. */
  isDecided?: (record: Row) => boolean
  /** It is somebody else's to decide. */
  isReadOnly?: (record: Row) => boolean
  /** Something was typed that only a decision sends. Else that is whatever differs from the stored case. */
  hasEntries?: (record: Row) => boolean
  /** A new state of the case is on the screen. */
  show?: (record: Row) => void
  /** What a decision changes beside the workstation's lists. */
  changes?: Fact[]
}

interface Colleague {
  EmployeeID: number
  FullName: string
}

export interface Review<Row extends Case = Case, Entries = never> {
  /** The copy that the fields edit; nothing until it has loaded. Each decision brings a new one. */
  readonly record: Row | undefined
  readonly load: Load
  readonly id: string
  readonly isDecided: boolean
  /** It can be decided, here and by the person signed in. */
  readonly isOpen: boolean
  readonly canAccept: boolean
  readonly canUnwork: boolean
  /** The call that is under way. */
  readonly busy: 'Accept' | 'Reject' | 'Unwork' | 'Assign' | undefined
  /** The addresses of its files. */
  readonly documents: string[]
  readonly colleagues: Colleague[]
  readonly assignedToUser: Colleague | undefined
  // The calls give whether they were done. A decision may be known to be so though its reply was lost.
  acceptWorkload(entries?: Entries): Promise<boolean>
  rejectWorkload(code: string, more?: object): Promise<boolean>
  unwork(): Promise<boolean>
  assignTo(user: Colleague): Promise<boolean>
  cancelDocReview(): Promise<void>
  onSpoof(EncryptedEmployeeID: string): Promise<void>
  keyDown(event: KeyboardEvent): void
}

type EntriesOf<Name extends string> = Omit<ParamsOf<EndpointFor<'Accept', Name>>, 'id' | 'TimeTaken'>

/** Works the case that the address names, with `Workstation\Get…`, `Accept…`, `Reject…`, `Unwork…` and `Assign…`. */
export function useCase<Name extends RecordName<'Unwork'>, Row extends Case = RecordOf<Name> & Case>(
  name: Name,
  options: CaseOptions<NoInfer<Row>, EntriesOf<Name>>,
) {
  const { permission, isDecided = (each) => !!each.IsWorked, isReadOnly = () => false } = options
  const changes: Fact[] = [...(options.changes ?? []), 'workstationChanged']
  const place = useItemPlace()
  const isInView = useInView()
  const work = useActiveWorkload(place.list)
  const draft = createDraft()
  const record = shallowRef<Row>()
  const busy = shallowRef<Review['busy']>()
  let stored: Row | undefined

  const isWaiting = (each?: Row) => !!each && !each.IsDeleted && !isDecided(each)
  const isMine = computed(() => !!record.value && may('signedIn', permission) && !record.value.IsDeleted && !isReadOnly(record.value))
  const isOpen = computed(() => isMine.value && isWaiting(record.value))
  const canAccept = computed(() => isOpen.value && (options.canAccept?.(record.value!) ?? true))
  const colleagues = computed(() => root.RootData?.UsersByPermission?.[permission] ?? [])
  const documents = computed(() => record.value?.EmployeeDocs?.map(({ CloudPath }) => CloudPath) ?? [])
  useDocWindow(documents)

  const load = useLoad(endpointFor('Get', name), { params: () => ({ id: place.id }), show: (now) => receive(now as Row) })
  void load.load()

  /** While the case stays open, so does what was typed. */
  function receive(now: Row) {
    if (isWaiting(stored) && isWaiting(now)) {
      for (const each of [record.value!, stored!]) each.AssignedToEmployeeID = now.AssignedToEmployeeID
      return
    }
    record.value = reactive(copyOf(now)) as Row
    draft.renew()
    options.show?.(record.value)
    stored = copyOf(record.value)
  }

  async function send(verb: NonNullable<Review['busy']>, params: object) {
    if (busy.value) return false
    busy.value = verb
    const waited = isWaiting(stored)
    try {
      const reply = await maskedCall(endpointFor(verb, name), { id: place.id, ...params }, { draft, changes })
      if (!isInView()) return !!reply?.success
      // Without a success it may be decided all the same: by a colleague, or by this call, whose reply was lost.
      if (reply?.success && reply.payload) receive(reply.payload as Row)
      else await load.refresh()
      // The lists still show it as it was before a colleague's decision.
      if (reply?.success === false && isWaiting(stored) !== waited) broadcast('workstationChanged')
      const isDone = reply?.success && (verb === 'Assign' || !isWaiting(stored))
      if (place.autoProgress && isDone && verb !== 'Unwork' && isInView()) await place.toNextCase()
      return !!reply?.success
    } finally {
      busy.value = undefined
    }
  }

  async function decide(verb: 'Accept' | 'Reject', entries: object) {
    const isAnswered = await send(verb, { ...entries, TimeTaken: work.seconds() })
    const isDone = isAnswered || (!isWaiting(stored) && stored?.WorkedByEmployeeID === root.RootData?.RealIndividual?.EmployeeID)
    if (isDone) work.count()
    return isDone
  }

  async function acceptWorkload(given?: EntriesOf<Name>) {
    const canSend = () => canAccept.value && !busy.value
    const entries = canSend() && (given ?? (await options.entries?.(record.value!)))
    return !!entries && canSend() && decide('Accept', entries)
  }

  const { hasEntries = (each) => !isSame(stored, each) } = options

  keepEntries(() => isOpen.value && hasEntries(record.value!))

  return reactive({
    record,
    load,
    id: place.id,
    busy,
    documents,
    colleagues,
    isOpen,
    canAccept,
    isDecided: computed(() => !!record.value && isDecided(record.value)),
    canUnwork: computed(() => isMine.value && !isOpen.value),
    assignedToUser: computed(() => colleagues.value.find(({ EmployeeID }) => EmployeeID === record.value?.AssignedToEmployeeID)),
    acceptWorkload,
    rejectWorkload: (code: string, more?: object) => decide('Reject', { ...more, code }),
    unwork: () => send('Unwork', {}),
    assignTo: ({ EmployeeID }: Colleague) => send('Assign', { EmployeeID }),

    cancelDocReview: () => place.toList({ endsScreen: true }),
    async onSpoof(individual: string) {
      await actAs({ individual })
      const { Individual, RealIndividual } = root.RootData ?? {}
      if (Individual?.EncryptedEmployeeID !== individual) return
      const told = `You now act for ${Individual.FullName}, in the console too. “Return to ${RealIndividual?.FullName}” in the menu ends that.`
      service('UI').ShowAlert(escapeHTML(told), 'Acting for Somebody Else')
    },

    keyDown(event: KeyboardEvent) {
      if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
      event.preventDefault()
      // A key that is held down would go on to the next case.
      if (!event.repeat) void acceptWorkload()
    },
  }) as unknown as Review<Row, EntriesOf<Name>>
}
