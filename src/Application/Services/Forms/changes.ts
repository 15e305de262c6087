type Members = Record<string, unknown>

const isRecord = (value: unknown): value is Members => !!value && Object.getPrototypeOf(value) === Object.prototype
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
  return Object.is(one ?? '', other ?? '')
}

/** The member that tells the entries of a record's lists apart, or one for each list by the list's name. */
export type ListKey = string | Record<string, string>

/**
 * A copy of `base` with what changed from `loaded` to `edited` laid over it, member by member. A changed list is taken whole,
 * unless its entries have a key: then they are merged one by one, and those that only `base` knows stay.
 */
export function withChanges<Value>(base: Value, loaded: Value, edited: Value, listKey: ListKey = {}): Value {
  function lay(base: unknown, loaded: unknown, edited: unknown, name = ''): unknown {
    if (isSame(loaded, edited)) return base
    if (isRecord(base) && isRecord(loaded) && isRecord(edited)) {
      const members = namesIn(base, edited).map((name) => [name, lay(base[name], loaded[name], edited[name], name)])
      return Object.fromEntries(members.filter(([, member]) => member !== undefined))
    }
    const key = typeof listKey === 'string' ? listKey : listKey[name]
    const [now, before] = [byKey(base, key), byKey(loaded, key)]
    if (!now || !before || !Array.isArray(edited)) return edited
    const ids = edited.map((entry: Members) => entry[key!])
    const own = edited.flatMap((entry, at) => {
      if (!before.has(ids[at])) return [entry]
      return now.has(ids[at]) ? [lay(now.get(ids[at]), before.get(ids[at]), entry)] : []
    })
    const others = [...now].filter(([id]) => !before.has(id) && !ids.includes(id)).map(([, entry]) => entry)
    return [...own, ...others]
  }
  return copyOf(lay(base, loaded, edited)) as Value
}

/** Nothing for what is no list, or has an entry that the key doesn't tell from the others. */
function byKey(list: unknown, key?: string) {
  if (!key || !Array.isArray(list)) return undefined
  const entries = new Map<unknown, unknown>(list.filter(isRecord).map((entry) => [entry[key], entry]))
  return entries.size === list.length && [...entries.keys()].every(Boolean) ? entries : undefined
}

/** Makes `target` read like `source`. Its records and lists stay the same objects, since a screen may hold on to them. */
export function fill(target: object, source: object, filled = new Set<unknown>()) {
  filled.add(target)
  const [own, given] = [target, source] as [Members, Members]
  for (const name of namesIn(own, given)) {
    const [before, now] = [own[name], given[name]]
    if (!(name in given)) delete own[name]
    // A record that stands in two places may have become two.
    else if (filled.has(before)) own[name] = now
    else if ((isRecord(before) && isRecord(now)) || (Array.isArray(before) && Array.isArray(now))) fill(before, now, filled)
    else own[name] = now
  }
  if (Array.isArray(target)) target.length = (source as unknown[]).length
}
