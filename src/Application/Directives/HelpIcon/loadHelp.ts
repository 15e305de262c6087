import type { ExtraDictionary, HelpContent, HelpItem, HelpPanel } from '#contract/Help'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { service } from '#framework/modules'

export interface LoadedHelp {
  panel: HelpPanel
  contents: HelpContent[]
  /** The contents are slides, not questions. */
  isPresentation: boolean
}

/** The content of the panels; nothing, after saying so, where there is none. */
export async function loadHelp(panelIDs: string, extraDictionary: ExtraDictionary | null): Promise<LoadedHelp | undefined> {
  const reply = await requestAside('Help\\ShowHelp', { panelIDs, extraDictionary }, { cacheSeconds: 600 })
  const items = reply?.success ? (reply.payload ?? []) : undefined
  if (!items) return void service('UI').ShowAlert('There was a problem loading the help content please try again.')
  if (!items.length) return void service('UI').ShowAlert(`Help content is missing! ${panelIDs}`)
  return { panel: items[0]!.HelpPanel, contents: items.map((item) => item.HelpContent), isPresentation: isPresentation(items) }
}

/** The first content decides for all. */
export const isPresentation = (items: HelpItem[]) => !items[0]?.HelpContent.Question
