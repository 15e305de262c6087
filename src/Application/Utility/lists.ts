export const uniqueArray = <T>(list: T[]) => [...new Set(list)]

/** The first element of each key. */
export function uniqueBy<T>(list: T[], keyOf: (element: T) => unknown) {
  const keys = new Set<unknown>()
  return list.filter((element) => keys.size < keys.add(keyOf(element)).size)
}

export const countUniqueInArray = (list: unknown[]) => uniqueArray(list).length

/** How often each element occurs. */
export function arrayCountValues(list: unknown[]) {
  const counts = new Map<string, number>()
  for (const element of list) counts.set(String(element), (counts.get(String(element)) ?? 0) + 1)
  return Object.fromEntries(counts)
}

/** The records by the value of one of their members. */
export function groupBy<T extends object>(list: T[], member: keyof T): Record<string, T[]> {
  const groups = new Map<string, T[]>()
  for (const record of list) {
    const key = String(record[member])
    const group = groups.get(key)
    if (group) group.push(record)
    else groups.set(key, [record])
  }
  return Object.fromEntries(groups)
}

/** The middle value; the list is sorted by it. */
export function arrayMedian(list: number[]) {
  if (!list.length) return 0
  list.sort((one, other) => one - other)
  const middle = list.length / 2
  return Number.isInteger(middle) ? (list[middle - 1]! + list[middle]!) / 2 : list[Math.floor(middle)]!
}

/** "a, b, c or d" */
export function niceList(list?: string[] | null) {
  if (!list?.length) return ''
  return [...list.slice(0, -2), list.slice(-2).join(' or ')].join(', ')
}

export function doesPropertyValueExistInArrayOfObjects(
  objects: object | null | undefined,
  prop: string | null | undefined,
  value: unknown,
) {
  if (!objects || !prop) return false
  // Loosely, since ids arrive as numbers and as texts.
  return Object.values(objects).some((record: Record<string, unknown> | null) => record?.[prop] == value)
}
