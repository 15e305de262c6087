import { helpContents, placementsOn } from '../help/index'
import type { Call } from '../server/answers'
import { isStaff } from '../server/who'
import { signedIn } from './signed-in'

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

export const fileStreamer = signedIn((call, url) => {
  const { objecttype = '', objectid = '', objectextra, download } = Object.fromEntries(url.searchParams)
  if (!Object.hasOwn(streamedDocuments, objecttype)) return undefined
  const found = streamedDocuments[objecttype]!({ id: objectid, call, extra: JSON.parse(objectextra || '{}') as Asked['extra'] })
  if (!found) return undefined
  const headers: Record<string, string> = { 'Cache-Control': 'no-store' }
  if (found.name) headers['Content-Disposition'] = `${download === '1' ? 'attachment' : 'inline'}; filename="${found.name}"`
  return { ...found, headers }
})
