const keys = new WeakMap<object, number>()
let last = 0

/** Tells deals and sets apart while they have no id yet, and stays the same when they get one. */
export function keyOf(entry: object) {
  if (!keys.has(entry)) keys.set(entry, ++last)
  return keys.get(entry)!
}
