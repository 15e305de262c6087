type Members = Record<string, unknown>

export const isRecord = (value: unknown): value is Members => !!value && Object.getPrototypeOf(value) === Object.prototype
const namesIn = (...records: object[]) => [...new Set(records.flatMap(Object.keys))]

/** A copy at every depth, also of what is reactive. */
export function copyOf<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copyOf) as Value
  return isRecord(value) ? (Object.fromEntries(Object.entries(value).map(([name, member]) => [name, copyOf(member)])) as Value) : value
}

/** Equal at every depth. A field that was filled and emptied again is as it was, so null, nothing and "" are one. */
export function isSame(one: unknown, other: unknown): boolean {
  if (Array.isArray(one) && Array.isArray(other)) return one.length === other.length && one.every((each, at) => isSame(each, other[at]))
  if (isRecord(one) && isRecord(other)) return namesIn(one, other).every((name) => isSame(one[name], other[name]))
  if (one instanceof Date && other instanceof Date) return Object.is(one.getTime(), other.getTime())
  return Object.is(one ?? '', other ?? '')
}

/**
 * A copy of `base` with what changed from `loaded` to `edited` laid over it, member by member and entry by entry. What others
 * have added to a list stays, and what they have removed doesn't come back.
 */
export function withChanges<Value>(base: Value, loaded: Value, edited: Value): Value {
  return copyOf(lay(base, loaded, edited)) as Value
}

const textsIn = (value: unknown): string[] =>
  typeof value === 'string' ? [value] : value instanceof Object ? Object.values(value).flatMap(textsIn) : []

/** The texts typed from `loaded` to `edited` that `result` has no place for, since others have removed what they stood in. */
export function lostTexts(result: unknown, loaded: unknown, edited: unknown): string[] {
  const others = new Set(['', ...textsIn(loaded), ...textsIn(result)])
  return textsIn(withoutRemoved(edited)).filter((text) => !others.has(text))
}

/** What somebody removes themselves may wait for the save in its list. */
function withoutRemoved(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter((entry) => !(isRecord(entry) && entry.IsDeleted)).map(withoutRemoved)
  return isRecord(value) ? Object.values(value).map(withoutRemoved) : value
}

function lay(base: unknown, loaded: unknown, edited: unknown, name = ''): unknown {
  if (isSame(loaded, edited) || isSame(base, edited)) return base
  if (isRecord(base) && isRecord(loaded) && isRecord(edited)) {
    const members = namesIn(base, edited).map((name) => [name, lay(base[name], loaded[name], edited[name], name)])
    return Object.fromEntries(members.filter(([, member]) => member !== undefined))
  }
  if (Array.isArray(base) && Array.isArray(edited)) return layList(base, Array.isArray(loaded) ? loaded : [], edited, name)
  return edited
}

function layList(base: unknown[], loaded: unknown[], edited: unknown[], name: string) {
  const keysOf = keysFor(name, base, loaded, edited)
  if (!keysOf) return edited
  const [now, before, after] = [base, loaded, edited].map(keysOf) as [Entries, Entries, Entries]
  return orderOf(now, before, after).map((key) => {
    if (!now.has(key)) return after.get(key)
    return after.has(key) ? lay(now.get(key), before.get(key) ?? {}, after.get(key)) : now.get(key)
  })
}

/** The keys of the entries that stay: in my order, if I have moved some, or else as they are stored. */
function orderOf(now: Entries, before: Entries, after: Entries) {
  const stays = (key: string) => !before.has(key) || (now.has(key) && after.has(key))
  const inAll = (entries: Entries) => [...entries.keys()].filter((key) => now.has(key) && before.has(key) && after.has(key))
  const [order, others] = isSame(inAll(before), inAll(after)) ? [now, after] : [after, now]
  const keys = [...order.keys()].filter(stays)
  // What only the other has stands behind its neighbour.
  let previous = ''
  for (const key of [...others.keys()].filter(stays)) {
    if (!order.has(key)) keys.splice(keys.indexOf(previous) + 1, 0, key)
    previous = key
  }
  return keys
}

/** By what tells them apart. */
type Entries = Map<string, unknown>

export const isID = /^id$|I[Dd](Long)?$/
const areDistinct = (values: unknown[]) => new Set(values.map(String)).size === values.length

/** How to tell a list's entries apart: by their own id, or a list of plain values by these. Nothing where that can't be told. */
export function keysFor(name: string, ...lists: unknown[][]) {
  if (!lists.flat().some((entry) => entry instanceof Object))
    return lists.every(areDistinct) ? (list: unknown[]): Entries => new Map(list.map((value) => [String(value), value])) : undefined
  if (!lists.flat().every(isRecord)) return undefined

  const stored = (lists.find((list) => list.length) ?? []) as Members[]
  const valuesOf = (list: unknown[], id: string) => (list as Members[]).map((entry) => entry[id] ?? '')
  const ids = Object.keys(stored[0] ?? {}).filter(
    (id) =>
      isID.test(id) &&
      !valuesOf(stored, id).includes('') &&
      areDistinct(valuesOf(stored, id)) &&
      lists.every((list) => areDistinct(valuesOf(list, id).filter(Boolean))),
  )
  // Among others' ids, an entry's own is the one that its list is named after, or else comes first.
  const likeness = (id: string) => (name.includes(id.replace(isID, '')) ? id.length : 0)
  const own = ids.sort((one, other) => likeness(other) - likeness(one))[0]
  if (!own) return undefined
  return (list: unknown[]): Entries => {
    let added = 0
    return new Map((list as Members[]).map((entry) => [entry[own] ? String(entry[own]) : `new ${added++}`, entry]))
  }
}

/** Makes `target` read like `source`. Its records and lists stay the same objects, since a screen may hold on to them. */
export function fill(target: object, source: object, filled = new Set<unknown>()) {
  filled.add(target)
  const [own, given] = [target, source] as [Members, Members]
  for (const name of namesIn(own, given)) {
    const [before, now] = [own[name], given[name]]
    if (Array.isArray(before) && Array.isArray(now)) arrange(before, now, name)
    if (!(name in given)) delete own[name]
    // A record that stands in two places may have become two.
    else if (filled.has(before)) own[name] = now
    else if ((isRecord(before) && isRecord(now)) || (Array.isArray(before) && Array.isArray(now))) fill(before, now, filled)
    else own[name] = now
  }
  if (Array.isArray(target)) target.length = (source as unknown[]).length
}

/** Puts each entry where `now` has the one with its key, so that it stays the same object. What has no match takes the free places. */
function arrange(before: unknown[], now: unknown[], name: string) {
  const keysOf = keysFor(name, now, before)
  if (!keysOf) return
  const [own, given] = [keysOf(before), keysOf(now)]
  const others = [...own].filter(([key]) => !given.has(key)).map(([, entry]) => entry)
  const entries = [...given.keys()].map((key) => (own.has(key) ? own.get(key) : others.shift()))
  if (entries.some((entry, at) => entry !== before[at])) before.splice(0, before.length, ...entries)
}
