import { helpContents, placementsOn } from '../help/index'
import type { Call } from '../server/answers'
import { findSession } from '../server/sessions'
import { isStaff } from '../server/who'
import type { PageAnswer, PageCall } from './index'

interface Asked {
  id: string
  /** Of somebody signed in. */
  call: Call
  extra: Record<string, unknown>
}

/** With a `name`, it can be asked for as a download. */
export type StreamedDocument = { type: string; data: string | Buffer; name?: string } | undefined

/** Documents that are made when they are asked for, by the kind of object they show. Each gives nothing to those who may not read it. */
export const streamedDocuments: Record<string, (asked: Asked) => StreamedDocument> = {
  HelpWord({ call, extra }) {
    if (!isStaff(call)) return undefined
    const panels = String(extra.helpPanelIDs).split(',')
    const contents = panels.flatMap(placementsOn).map(({ HelpContentID }) => helpContents.find(HelpContentID)!)
    return {
      type: 'application/msword',
      data: `<html>${contents.map(({ Question, Answer }) => `<h2>${Question}</h2>${Answer}`).join('')}</html>`,
    }
  },
}

export function fileStreamer({ url, cookies }: PageCall): PageAnswer {
  const { objecttype = '', objectid = '', objectextra, download } = Object.fromEntries(url.searchParams)
  const session = findSession(cookies.s)
  if (!session?.employeeID || !Object.hasOwn(streamedDocuments, objecttype)) return undefined
  const call = { session, cookies, host: url.hostname, onPhone: false, files: {} }
  const found = streamedDocuments[objecttype]!({ id: objectid, call, extra: JSON.parse(objectextra || '{}') as Asked['extra'] })
  if (!found) return undefined
  const headers: Record<string, string> = { 'Cache-Control': 'no-store' }
  if (found.name) headers['Content-Disposition'] = `${download === '1' ? 'attachment' : 'inline'}; filename="${found.name}"`
  return { ...found, headers }
}
