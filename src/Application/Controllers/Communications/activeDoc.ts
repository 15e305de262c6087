import { nextTick, shallowReactive } from 'vue'

export interface ActiveDoc {
  viewing: boolean
  title: string
  /** Holds a query already. */
  docURL: string
  note?: string
  nosave?: boolean
  /** The plan that shows in the document's place. */
  planID?: number
}

export const toShow = (docURL: string) => `${docURL}&download=0`
export const toSave = (docURL: string) => `${docURL}&download=1`

/** The document that a tab shows in place of its list. */
export function useActiveDoc() {
  const activedoc = shallowReactive<ActiveDoc>({ viewing: false, title: '', docURL: '' })
  let opener: Element | null = null

  return {
    activedoc,
    ShowDoc(title: string, docURL: string, note?: string, { nosave, planID }: Pick<ActiveDoc, 'nosave' | 'planID'> = {}) {
      opener = document.activeElement
      Object.assign(activedoc, { viewing: true, title, docURL, note, nosave, planID })
    },
    async HideDoc() {
      activedoc.viewing = false
      await nextTick()
      if (opener instanceof HTMLElement) opener.focus()
    },
  }
}
