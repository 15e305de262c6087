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

/**
 * A copy of `base` with what changed from `loaded` to `edited` laid over it, member by member. A changed list is taken whole,
 * unless its entries have `listKey` and the edit has added, removed and moved none.
 */
export function withChanges<Value>(base: Value, loaded: Value, edited: Value, listKey?: string): Value {
  const keyOf = (entry: unknown) => (listKey && isRecord(entry) ? entry[listKey] : undefined)
  const haveSameEntries = (one: unknown[], other: unknown[]) => one.every(keyOf) && isSame(one.map(keyOf), other.map(keyOf))

  function lay(base: unknown, loaded: unknown, edited: unknown): unknown {
    if (isSame(loaded, edited)) return base
    if (isRecord(base) && isRecord(loaded) && isRecord(edited)) {
      const members = namesIn(base, edited).map((name) => [name, lay(base[name], loaded[name], edited[name])])
      return Object.fromEntries(members.filter(([, member]) => member !== undefined))
    }
    if (Array.isArray(base) && Array.isArray(loaded) && Array.isArray(edited) && haveSameEntries(loaded, edited)) {
      return base.map((entry) => {
        const at = loaded.findIndex((each) => keyOf(each) === keyOf(entry))
        return lay(entry, loaded[at], edited[at])
      })
    }
    return edited
  }
  return copyOf(lay(base, loaded, edited)) as Value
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
