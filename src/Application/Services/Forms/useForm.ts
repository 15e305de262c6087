import { computed, reactive, shallowRef, watch, type ComputedRef } from 'vue'
import { emptyManager, uploadNewFile } from '#app/Directives/S3File/files'
import { createDraft, type Draft } from '#app/Services/UIKit/draft'
import type { FileManager } from '#app/Utility/records'
import type { FileKind } from '#contract/Pickers'
import { createBase } from './base'
import { copyOf, fill, isSame } from './changes'
import { keepEntries } from './keepEntries'
import { NotSaved } from './steps'

export interface Saving<Row> {
  /** The record that the edits were laid over. */
  loaded: Row
  /** For the step that creates the record. */
  draft: Draft
  /** "Force Save" was pressed. */
  force: boolean
}

export interface FormFile<Row> {
  manager: FileManager
  /** Uploads it ahead of the record, and puts its address into that member. Without this, `save` sends the file itself. */
  upload?: { kind: FileKind; into: keyof Row }
}

export interface FormOptions<Row> {
  /**
   * Reads the record as it is stored now, with `readStep`, so that a save undoes nobody else's. Nothing for one that is new.
   * It is false only where nothing stored can be changed, or where `save` reads for itself.
   */
  read: false | ((loaded: Row) => Promise<Row | undefined> | undefined)
  /** Writes with `saveStep`. Gives the record as the server has stored it, which brings a new one its key; or nothing. */
  save(record: Row, saving: Saving<Row>): Promise<Row | void>
  /**
   * The record in the payload of the step that creates it. With this, a form whose first reply was lost goes on with the record that
   * was made, and doesn't make another.
   */
  recordIn?: (payload: unknown) => Row
  /** Where the record stands, if that is the root data or another value that can be watched. */
  source?: () => Row | undefined
  /** "Save" waits for a change. */
  needsChange?: boolean
  /** "Save" waits for this, unless it is forced. */
  isComplete?: (record: Row) => boolean
  /** A chosen file counts as a change, and stays chosen until it is stored. */
  files?: FormFile<Row>[]
  /** In place of "Your changes have been saved." */
  confirmation?: (record: Row) => string
  /** Loads what is stored: after a save, and after one that may have gone through. */
  reload?: () => unknown
  onSaved?: (record: Row) => void
}

export interface Form<Row> {
  /** The copy that the fields edit; nothing until it has loaded. */
  readonly record: Row | undefined
  /** The record without the edits. */
  readonly loaded: Row | undefined
  /** Counts the fresh starts: as a `key`, it makes fields forget what they hold themselves. */
  readonly opened: number
  readonly hasChanges: boolean
  readonly isSaving: boolean
  readonly canSave: boolean
  messagegood: string
  messagebad: string
  /** Starts anew with this record, a stored or a blank one; with nothing, the form closes. */
  open(record?: Row): void
  /** Takes the first or a newer state of the same record, and keeps what was typed. */
  receive(record: Row): void
  /** Drops the edits. */
  revert(): void
  /** Whether it is saved. */
  save(options?: { force?: boolean }): Promise<boolean>
}

const madeBefore =
  'What you sent before did go through, so this was not sent. Saving again changes that record. For another one, please start anew.'

/** Edits a copy of a record, and saves it as it is stored by then with the changes laid over it. */
export function useForm<Row extends object>(options: FormOptions<Row>): Form<Row> {
  const { files = [], isComplete = () => true, confirmation = () => 'Your changes have been saved.' } = options
  const base = createBase<Row>()
  const record = shallowRef<Row>()
  /** After a lost reply the server may hold something else than was loaded, so that even no change is one. */
  const isUnsure = shallowRef(false)
  const draft = createDraft()

  const form = reactive({
    record,
    loaded: computed(() => base.loaded),
    opened: 0,
    hasChanges: computed(() => isUnsure.value || !isSame(base.loaded, record.value) || files.some(({ manager }) => manager.newFile)),
    isSaving: false,
    canSave: computed((): boolean => !!record.value && isComplete(record.value) && (!options.needsChange || form.hasChanges)),
    messagegood: '',
    messagebad: '',
    open,
    receive,
    revert: () => open(base.loaded),
    save,
  })
  keepEntries(() => form.hasChanges)
  if (options.source) follow(computed(options.source))
  return form as Form<Row>

  function follow(source: ComputedRef<Row | undefined>) {
    let taken: Row | undefined
    // What a save has stored may stand there before the form knows that it is saved, and would look like a colleague's change.
    const settled = () => (form.isSaving ? taken : (taken = source.value))
    watch(settled, (now) => now && receive(now), { immediate: true })
  }

  function open(given?: Row) {
    base.open(given)
    record.value = given && (reactive(copyOf(given)) as Row)
    Object.assign(form, { opened: form.opened + 1, messagegood: '', messagebad: '' })
    draft.renew()
    settle()
  }

  function settle() {
    isUnsure.value = false
    for (const { manager } of files) emptyManager(manager)
  }

  function receive(stored: Row) {
    if (!record.value) return open(stored)
    fill(record.value, base.receive(stored, record.value))
  }

  async function save({ force = false } = {}) {
    if (form.isSaving || !record.value || !(force || form.canSave)) return false
    const { opened } = form
    const edited = record.value
    Object.assign(form, { isSaving: true, messagegood: '', messagebad: '' })
    try {
      await upload(edited)
      if (form.opened !== opened) return false
      const loaded = (options.read && (await options.read(base.loaded!))) || base.loaded!
      if (form.opened !== opened) return false
      const sent = base.toSend(loaded, edited)
      const stored = (await options.save(copyOf(sent), { loaded, draft, force })) ?? sent
      if (form.opened !== opened) return false
      fill(edited, base.saved(stored, edited))
      settle()
      form.messagegood = confirmation(stored)
      options.reload?.()
      options.onSaved?.(stored)
      return true
    } catch (error) {
      if (!(error instanceof NotSaved)) throw error
      if (form.opened === opened) tell(error)
      return false
    } finally {
      form.isSaving = false
    }
  }

  async function upload(edited: Row) {
    for (const { manager, upload } of files) {
      const failure = upload && (await uploadNewFile(manager, upload.kind, (address) => Object.assign(edited, { [upload.into]: address })))
      if (failure) throw new NotSaved(failure)
    }
  }

  function tell(failure: NotSaved) {
    const made = failure.made ? options.recordIn?.(failure.made) : undefined
    form.messagebad = made ? madeBefore : failure.message
    if (!failure.isUnsure) return
    isUnsure.value = true
    if (made) receive(made)
    options.reload?.()
  }
}
