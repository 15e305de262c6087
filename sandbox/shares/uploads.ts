import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import type { FileKind } from '#contract/Pickers'
import { constants } from '../data/constants'
import { addPages } from '../pages/index'
import type { Call } from '../server/answers'

export const wrongType = 'Files of this type are not accepted.'

const typesOf = (kind: FileKind) =>
  kind === 'Organization' ? constants.Organization.AcceptableImageTypes : constants[kind]?.AcceptableMimeTypes

/** An SVG that is opened by its address would run its scripts on our origin. A PDF has none, and browsers don't show it in a sandbox. */
export const lifeless = (type: string) => ({
  'X-Content-Type-Options': 'nosniff',
  ...(type !== 'application/pdf' && { 'Content-Security-Policy': 'sandbox' }),
})

/** Keeps a record's picture and gives its address; nothing for a type that this kind of record doesn't take. */
export function storeUpload(file: Call['files'][string] | undefined, kind: FileKind, customFileName?: string) {
  if (!file || !typesOf(kind)?.includes(file.type)) return undefined
  // The address keeps the extension, by which a picture is told from a document.
  const name = (customFileName || file.name).replace(/\.\w+$/, '') + extname(file.name)
  const address = `/uploads/${randomUUID()}/${name.replace(/[^\w.-]+/g, '-')}`
  addPages({ [address]: () => ({ type: file.type, data: file.data, headers: lifeless(file.type) }) })
  return address
}
