import { createHash } from 'node:crypto'

const digests = new Map<string, string>()

function digestOf(text: string) {
  if (!digests.has(text)) digests.set(text, createHash('sha256').update(text).digest('hex').slice(0, 32))
  return digests.get(text)!
}

/** The opaque text that stands for an id outside the server; the same after each restart, so that links last. */
export const opaqueID = (kind: string, id: number | undefined) => (id === undefined ? '' : digestOf(`${kind} ${id}`))

/** The id of a sample record, seven digits that follow from its name: nobody has to know which ids others have taken. */
export const sampleID = (name: string) => 1_000_000 + (parseInt(digestOf(name).slice(0, 8), 16) % 8_000_000)

/** The id for one more of these records. */
export const idAfter = <Key extends string>(records: readonly Record<Key, number>[], key: Key) =>
  1 + records.reduce((highest, each) => Math.max(highest, each[key]), 0)
