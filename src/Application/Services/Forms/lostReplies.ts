import { copyOf, fill, isID, isRecord, isSame, keysFor, withChanges } from './changes'

/**
 * For saves without a reply: these `versions`, which are what was sent and what is typed now, as if the replies had come. A new
 * entry that the server has stored becomes the stored one, with what each version has changed of it since.
 */
export function withStoredEntries<Value>(stored: Value, versions: Value[]): Value[] {
  const copies = versions.map(copyOf)
  const ids: StoredIDs = new Map()
  takeStored(stored, copies, ids)
  for (const copy of copies) replaceIDs(copy, ids)
  return copies
}

/** The server's ids by the editor's own, which other parts of a record may name. */
type StoredIDs = Map<unknown, number>

function takeStored(stored: unknown, versions: unknown[], ids: StoredIDs, name = '') {
  if (Array.isArray(stored)) takeStoredList(stored, versions.filter(Array.isArray), ids, name)
  if (!isRecord(stored)) return
  const records = versions.filter(isRecord)
  for (const [member, value] of Object.entries(stored)) {
    const values = records.map((each) => each[member])
    takeStored(value, values, ids, member)
  }
}

function takeStoredList(stored: unknown[], lists: unknown[][], ids: StoredIDs, name: string) {
  const keysOf = keysFor(name, stored, ...lists)
  if (!keysOf) return
  const versions = lists.map(keysOf)
  const now = keysOf(stored)

  for (const [key, entry] of now) {
    const known = versions.flatMap((each) => each.get(key) ?? [])
    if (known.length) takeStored(entry, known, ids)
    const isSource = ([own, each]: [string, unknown]) => !now.has(own) && isMadeOf(entry, each)
    const made = known.length ? undefined : versions.flatMap((each) => [...each]).find(isSource)
    if (!made) continue
    const [own, sent] = made
    const sources = versions.flatMap((each) => takeOut(each, own, isSource) ?? [])
    takeStoredEntry(entry, sent, sources, ids)
  }
}

/** Entries without any id are told apart by their order: in another version, another one may stand at this place. */
function takeOut(version: Map<string, unknown>, own: string, isSource: (entry: [string, unknown]) => boolean) {
  const moved = isSource([own, version.get(own)]) ? undefined : [...version].find(isSource)
  const key = moved?.[0] ?? own
  const entry = version.get(key)
  version.delete(key)
  return entry
}

/** The server has made `stored` of what was `sent`. */
function takeStoredEntry(stored: unknown, sent: unknown, versions: unknown[], ids: StoredIDs) {
  noteIDs(stored, sent, ids)
  takeStored(stored, versions, ids)
  const before = copyOf(sent)
  for (const each of versions) fill(each as object, withChanges(stored, before, each) as object)
}

/** The server has made the one of the other, which has no ids yet or the editor's own. Either may leave members out. */
function isMadeOf(stored: unknown, sent: unknown, name = ''): boolean {
  if (Array.isArray(stored) && Array.isArray(sent))
    return stored.length === sent.length && stored.every((each, at) => isMadeOf(each, sent[at]))
  if (isRecord(stored) && isRecord(sent)) {
    const shared = Object.keys(sent).filter((member) => sent[member] !== undefined && stored[member] !== undefined)
    return (
      shared.every((member) => isMadeOf(stored[member], sent[member], member)) &&
      // The editor's own id says nothing. What holds others, as a page its questions, has been compared.
      shared.some((member) => sent[member] && (sent[member] instanceof Object || isSame(stored[member], sent[member])))
    )
  }
  return isID.test(name) ? !Number(sent) || String(stored) === String(sent) : isSame(stored, sent)
}

function noteIDs(stored: unknown, sent: unknown, ids: StoredIDs) {
  if (!isRecord(stored) || !isRecord(sent)) return
  for (const [name, value] of Object.entries(sent)) {
    const id = stored[name]
    if (isID.test(name) && value && typeof value === 'string' && typeof id === 'number') ids.set(value, id)
    else noteIDs(id, value, ids)
  }
}

function replaceIDs(value: unknown, ids: StoredIDs) {
  if (Array.isArray(value)) for (const each of value) replaceIDs(each, ids)
  if (!isRecord(value)) return
  for (const [name, member] of Object.entries(value)) {
    if (isID.test(name) && ids.has(member)) value[name] = ids.get(member)
    else replaceIDs(member, ids)
  }
}
