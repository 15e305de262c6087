import { computed, reactive, shallowRef, watch } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { NotSaved, orTold, readStep, saveStep } from '#app/Services/Forms/steps'
import { useForm, type Form, type FormOptions } from '#app/Services/Forms/useForm'
import type { Fact } from '#app/Services/MobileUnifyAPI/staleAfter'
import { deleteRecord, isRefused } from '#app/Services/UIKit/deleteRecord'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import { endpointFor, type RecordName, type RecordOf } from '#contract/Workstation'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import type { GoOptions } from '#framework/navigation'
import { openItem, useItemPlace } from './places'

export interface EditorOptions<Row> extends Pick<FormOptions<Row>, 'files' | 'reload' | 'confirmation' | 'onSaved'> {
  /** What keeps the record from being saved: "Save" waits, and says so. */
  complaint?: (record: Row) => string | false | undefined
  /** What a new record starts with. */
  blank?: () => Partial<Row>
  /** Turns the stored record into the one that the fields edit, and back. The edits lie over what is `stored` by then. */
  toForm?: (stored: Row) => Row
  toServer?: (edited: Row, stored: Row) => Row | Promise<Row>
  /** What a save changes beside the workstation's lists. */
  changes?: Fact[]
}

export interface Editor<Row> {
  readonly form: Form<Row>
  readonly load: Load
  readonly loading: boolean
  readonly isNew: boolean
  /** The save condition holds. */
  readonly isValid: boolean
  /** Why it doesn't. */
  readonly complaint: string
  /** The problems that came with the last refused save. */
  readonly ErrorMessages: string[]
  /** For `cyber-filters`, whose rows then travel in the record's `CyberFilters`. */
  readonly cyberFilterCtrl: CyberFilterControl
  /** Gives the stored record, or nothing if it isn't saved. */
  onSave(): Promise<Row | undefined>
  /** Drops what was typed, unless it `asks` first. */
  onCancel(asks?: boolean): Promise<void>
  /**
   * Asks, sends a call that deletes the record or merges it into another, and leaves: for the list, unless told otherwise.
   * `params` may be steps to take after the yes, which can end it with `NotSaved`.
   */
  remove<Name extends EndpointName>(
    question: string,
    endpoint: Name,
    params: ParamsOf<Name> | (() => Promise<ParamsOf<Name>>),
    leave?: (options: GoOptions) => unknown,
  ): Promise<void>
}

/** With its key in the address a new record has a new screen, which goes on saying that it is saved. */
let created: { state: string; id: string; message: string } | undefined

/** The controller of an item's state: loads the record that the address names with `Workstation\Get…`, and saves it with `…Save…`. */
export function useEditor<Name extends RecordName<'Save'>, Row extends object = RecordOf<Name>>(
  name: Name,
  options: EditorOptions<NoInfer<Row>> = {},
) {
  const asItIs = (record: Row) => record
  const { complaint = () => undefined, blank, toForm = asItIs, toServer = asItIs, changes: ownChanges = [], ...formOptions } = options
  const changes: Fact[] = [...ownChanges, 'workstationChanged']
  const place = useItemPlace()
  const isNew = place.id === 'new'
  const isInView = useInView()
  const cyberFilterCtrl = reactive<CyberFilterControl>({})
  const ErrorMessages = shallowRef<string[]>([])
  let confirmation = created?.state === place.state && created.id === place.id ? created.message : ''
  let movingOn: Promise<unknown> | undefined
  created = undefined

  const load = useLoad(endpointFor('Get', name), {
    params: () => ({ id: place.id }),
    show(stored) {
      form.receive(toForm(stored as Row))
      form.messagegood ||= confirmation
      confirmation = ''
    },
  })

  const form: Form<Row> = useForm<Row>({
    ...formOptions,
    isComplete: (record) => !complaint(record),
    read: async () => (isNew ? undefined : toForm((await readStep(endpointFor('Get', name), { id: place.id })) as Row)),
    recordIn: (payload) => toForm(payload as Row),
    async save(edited, { loaded, draft }) {
      ErrorMessages.value = []
      try {
        const CyberFilters = await cyberFilterCtrl.rowsToSave?.()
        const record = { ...(await toServer(edited, loaded)), ...(CyberFilters && { CyberFilters }) }
        return toForm((await saveStep(endpointFor('Save', name), { record }, { draft, changes })) as Row)
      } catch (error) {
        if (error instanceof NotSaved) ErrorMessages.value = error.ErrorMessages
        throw error
      }
    },
    onSaved(stored) {
      cyberFilterCtrl.refresh?.()
      options.onSaved?.(stored)
      if (isInView()) movingOn = place.autoProgress ? place.toNextCase() : isNew ? showUnderKey(stored) : undefined
    },
  })

  function showUnderKey(stored: Row) {
    const key = (stored as Record<string, unknown>)[place.key]
    // The server has not said under which key it stands.
    if (!key) return place.toList()
    const id = String(key)
    created = { state: place.state, id, message: form.messagegood }
    return openItem(place.state, id, place.params, { replace: true })
  }

  watch(
    () => form.messagebad,
    (message) => {
      service('UI').ShowAlert(message)
      form.messagebad = ''
    },
  )

  if (isNew) form.open({ ...blank?.() } as Row)
  else void load.load()

  return reactive({
    form,
    load,
    loading: computed(() => load.loading),
    isNew,
    isValid: computed(() => form.canSave),
    complaint: computed(() => (form.record && complaint(form.record)) || ''),
    ErrorMessages,
    cyberFilterCtrl,
    onCancel: (asks = false) => place.toList({ endsScreen: !asks }),

    async onSave() {
      if (!(await form.save())) return undefined
      await movingOn
      return form.loaded
    },

    async remove(
      question: string,
      endpoint: EndpointName,
      params: ParamsOf<EndpointName> | (() => Promise<ParamsOf<EndpointName>>),
      leave?: (options: GoOptions) => unknown,
    ) {
      if (!(await service('UI').Confirm(question))) return
      const given = typeof params === 'function' ? await orTold(params()) : params
      if (!given) return
      const isGone = () => isRefused(endpointFor('Get', name), { id: place.id })
      if ((await deleteRecord(endpoint, given, { changes, isGone })) && isInView())
        await (leave ?? (place.autoProgress ? place.toNextCase : place.toList))({ endsScreen: true })
    },
  }) as unknown as Editor<Row>
}
