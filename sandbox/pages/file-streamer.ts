import { helpContents } from '../help/index'
import { personByID } from '../data/people'
import { findSession } from '../server/sessions'
import { may } from '../server/who'
import type { PageAnswer, PageCall } from './index'

/** Documents that are made when they are asked for, by the kind of object they show. */
const documents: Record<string, (extra: Record<string, unknown>) => PageAnswer> = {
  HelpWord: ({ helpPanelIDs }) => {
    const panels = String(helpPanelIDs).split(',')
    const contents = helpContents.current.filter((content) => content.panels.some((panel) => panels.includes(panel)))
    return {
      type: 'application/msword',
      data: `<html>${contents.map(({ Question, Answer }) => `<h2>${Question}</h2>${Answer}`).join('')}</html>`,
    }
  },
}

/** For our staff. */
export function fileStreamer({ url, cookies }: PageCall): PageAnswer {
  const person = personByID(findSession(cookies.s)?.employeeID)
  if (!may(person, 'kestrova-admin-tools')) return undefined
  return documents[url.searchParams.get('objecttype') ?? '']?.(
    JSON.parse(url.searchParams.get('objectextra') || '{}') as Record<string, unknown>,
  )
}
