import { shallowReactive } from 'vue'
import type { ExtraDictionary } from '#contract/Help'
import { navigation } from '#framework/navigation'

/** What the four help elements are told. */
export interface HelpAttributes {
  /** The panels to show; without any, the element leads to the help page. */
  data?: string | number | null
  /** Values for the variables of the help texts. */
  extra?: ExtraDictionary | null
  helptext?: string
}

export interface HelpDialog {
  number: number
  panelIDs: string
  extraDictionary: ExtraDictionary | null
}

/** The open dialogs: a help text may itself offer further help. */
export const helpDialogs = shallowReactive<HelpDialog[]>([])
let count = 0

export function showHelp({ data, extra }: HelpAttributes) {
  if (!data) return void navigation.go('app.help')
  helpDialogs.push({ number: ++count, panelIDs: String(data), extraDictionary: emptyAsNull(extra) })
}

export const emptyAsNull = (extra?: ExtraDictionary | null) => (extra && Object.keys(extra).length ? extra : null)
