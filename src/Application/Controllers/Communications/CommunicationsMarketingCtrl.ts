/*
 * Loads the materials of the user groups and opens a chosen one as the active document. The reply
 * is copied onto `tab`, whose `open` hands the material to `ShowDoc`, directly or by way of
 * `ShowTemplate`.
 */
import { reactive, shallowReactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { GroupMaterials, Material } from '#contract/Marketing'
import { useActiveDoc } from './activeDoc'

export function CommunicationsMarketingCtrl() {
  const { activedoc, ShowDoc, HideDoc } = useActiveDoc()
  const list = useLoad('Marketing\\GetMaterials', { mask: false, show: (loaded): void => void Object.assign(tab, loaded) })

  // Shallow, so the loaded materials are not made reactive in depth; `activeSlide` changes by key
  // and needs its own `reactive`.
  const tab = shallowReactive({
    list,
    featuresets: undefined as GroupMaterials[] | undefined,
    /** By user group and category, counted from 0. */
    activeSlide: reactive<Record<string, number>>({}),
    activedoc,
    HideDoc,
    open(featureset: GroupMaterials, material: Material) {
      const { customShowKey, title, docURL, note, canSave } = material
      if (customShowKey) ShowTemplate(customShowKey, featureset, material)
      else ShowDoc(title, docURL, note, { nosave: !canSave })
    },
  })
  onContext(() => void list.load())
  return tab

  function ShowTemplate(customShowKey: string, { PlanID }: GroupMaterials, { title, docURL, note, canSave }: Material) {
    // The plan's id goes along only for "rewardsplan"; another key, or a PlanID of 0 or null,
    // gives undefined.
    ShowDoc(title, docURL, note, { nosave: !canSave, planID: (customShowKey === 'rewardsplan' && PlanID) || undefined })
  }
}
