import { endpointFor, type RecordKey, type RecordName, type RecordOf } from '#contract/Workstation'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { editsByID } from '../server/drafts'
import { isStaff } from '../server/who'
import { noAccess } from '../tables/declaration'
import { takeOver } from '../tables/takeOver'

export const gone = 'This record does not exist, or no longer.'

export interface EditorRules<Stored, Sent> {
  stored: { key: string; find(id: unknown): Stored | undefined; add(row: NoInfer<Stored>): Stored }
  /** What a save takes over; it changes nothing else. */
  fields: NoInfer<keyof Stored & keyof Sent>[]
  /** A new record, before it takes the fields over. It gets its key when it is stored. */
  blank(call: Call): NoInfer<Partial<Stored>>
  /** Why the record, as it would be afterwards, can't be saved. */
  complaint?(saved: Stored, sent: Sent, call: Call): string | undefined
  /** In its place, for an editor that lists them all as `ErrorMessages`. */
  problems?(saved: Stored): (string | false)[]
  /** For what is kept elsewhere, such as an audience. */
  afterSave?(saved: Stored, sent: Sent, call: Call): void
  /** The record as the editor gets it, if not as it is stored. */
  view?(stored: Stored, call: Call): Sent
}

/** The answers to `Workstation\Get…` and `Workstation\Save…` of a record, for staff. */
export function editor<Name extends RecordName<'Save'>, Stored extends object>(name: Name, rules: EditorRules<Stored, RecordOf<Name>>) {
  type Sent = Record<string, unknown>
  const { stored, fields, view = (record) => record } = rules
  const { key } = stored

  function get({ id }: RecordKey, call: Call) {
    if (!isStaff(call)) return refuse(noAccess)
    const found = stored.find(id)
    return found ? ok(view(found, call)) : refuse(gone)
  }

  function save({ record }: { record: RecordOf<Name> }, call: Call) {
    if (!isStaff(call)) return refuse(noAccess)
    const id = (record as Sent)[key]
    const edited = id ? stored.find(id) : (rules.blank(call) as Stored)
    if (!edited) return refuse(gone)
    let ErrorMessages: string[] | undefined
    const complaint = takeOver<Stored>(edited, record as Partial<Stored>, call, {
      fields,
      complaint(saved) {
        ErrorMessages = rules.problems?.(saved).filter((each) => each !== false)
        return ErrorMessages?.join(' ') || rules.complaint?.(saved, record, call)
      },
    })
    if (complaint) return { ...refuse(complaint), ErrorMessages }
    const saved = id ? edited : stored.add(edited)
    rules.afterSave?.(saved, record, call)
    return ok(view(saved, call))
  }

  editsByID(endpointFor('Save', name), (params) => (params as { record: Sent }).record[key])
  return { [endpointFor('Get', name)]: get, [endpointFor('Save', name)]: save } as Answers
}
