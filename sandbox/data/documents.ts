/*
 * Keeps uploaded documents in memory under random keys and hands out the address that leads to
 * each. `uploadedFile` picks and checks what a call sent; `storeDocument` stores what it is given,
 * without checks of its own.
 */
import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { DocContent, EmployeeDoc } from '#contract/Documents'
import type { Call } from '../server/answers'
import { remembered } from '../server/state'
import { constants } from './constants'

export interface StoredFile {
  type: string
  data: Buffer
}

export const storagePath = '/stored-document'
const mostBytes = 20_000_000

const receipt = { type: 'image/svg+xml', data: readFileSync('sandbox/content/documents/receipt.svg') }

/** By the key in their addresses. */
export const storedFiles = remembered(() => new Map<string, StoredFile>([['receipt', receipt]]))
export const sampleReceipt = `${storagePath}?key=receipt`

/** The document of an upload, sent as a file or as a data address; nothing where it is none that we accept. */
export function uploadedFile(uploaddoc: DocContent | undefined, { files }: Call): StoredFile | undefined {
  // A data address wins over a file: 'data:image/png;base64,AAAA' gives the type 'image/png' and
  // the decoded bytes. Other strings fall through to the sent file.
  const [, type, base64] = (typeof uploaddoc === 'string' && /^data:([^;,]+);base64,(.*)$/.exec(uploaddoc)) || []
  const file = type ? { type, data: Buffer.from(base64!, 'base64') } : files.uploaddoc
  const isAccepted =
    file && constants.EmployeeDoc.AcceptableDocTypes.includes(file.type) && file.data.length > 0 && file.data.length <= mostBytes
  return isAccepted ? file : undefined
}

export function storeDocument(file: StoredFile): EmployeeDoc {
  const key = randomUUID()
  storedFiles.current.set(key, file)
  // The size is read after the insertion, so the first document beside the receipt gets 1002.
  return { EmployeeDocID: 1000 + storedFiles.current.size, CloudPath: `${storagePath}?key=${key}` }
}
