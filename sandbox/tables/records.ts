import { remembered } from '../server/state'

export interface Records<Row extends object, Key extends keyof Row = keyof Row> {
  readonly key: Key
  readonly current: Row[]
  /** A key may come as a text, from an address or a form. */
  find(id: unknown): Row | undefined
  /** Keeps the row under a key that no row has had before. */
  add(row: Omit<Row, Key>): Row
  /** Keeps a sample under its own key. Called in another feature's `remembered`, it is there again after each reset. */
  put(row: Row): Row
  remove(row: Row): void
}

/** Stored rows with numbers for keys: made by `make` at the start, and again at each reset. */
export function records<Row extends object, Key extends keyof Row>(key: Key, make: () => Row[]): Records<Row, Key> {
  const memory = remembered(() => {
    const rows = make()
    return { rows, lastKey: rows.reduce((last, row) => Math.max(last, Number(row[key])), 0) }
  })
  return {
    key,
    get current() {
      return memory.current.rows
    },
    find: (id) => memory.current.rows.find((row) => row[key] === Number(id)),
    add(row) {
      const added = { ...row, [key]: ++memory.current.lastKey } as Row
      memory.current.rows.push(added)
      return added
    },
    put(row) {
      const { rows, lastKey } = memory.current
      const place = rows.findIndex((each) => each[key] === row[key])
      memory.current.lastKey = Math.max(lastKey, Number(row[key]))
      return (rows[place < 0 ? rows.length : place] = row)
    },
    remove(row) {
      memory.current.rows = memory.current.rows.filter((each) => each !== row)
    },
  }
}
