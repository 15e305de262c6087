interface Options {
  /** Compares the parts as texts, which may end in letters. */
  lexicographical?: boolean
  /** Fills the shorter version up with zeros. */
  zeroExtend?: boolean
}

/** 1 when the first version is the newer one, -1 when it is the older, 0 for the same, NaN when one is no version. */
export function versionCompare(first: unknown, second: unknown, { lexicographical, zeroExtend }: Options = {}) {
  const one = String(first).split('.')
  const other = String(second).split('.')
  const valid = lexicographical ? /^\d+[A-Za-z]*$/ : /^\d+$/
  if (![...one, ...other].every((part) => valid.test(part))) return NaN

  const length = Math.max(one.length, other.length)
  for (let index = 0; index < length; index++) {
    const [left, right] = [one[index], other[index]].map((part) => part ?? (zeroExtend ? '0' : undefined))
    if (right === undefined) return 1
    if (left === undefined) return -1
    const [a, b] = lexicographical ? [left, right] : [Number(left), Number(right)]
    if (a !== b) return a > b ? 1 : -1
  }
  return 0
}
