import { createHash } from 'node:crypto'

/** The opaque text that stands for an id outside the server; the same after each restart, so that links last. */
export const opaqueID = (kind: string, id: number | undefined) =>
  id === undefined ? '' : createHash('sha256').update(`${kind} ${id}`).digest('hex').slice(0, 32)
