/*
 * Backs the screen for editing one activity type. The editor holds the record and its image
 * upload, while a separate load fetches the document requirements that can be added to it.
 * `AddDocRequirement` joins the two by copying a choice from the loaded lists into the record.
 */
import { computed, reactive, shallowRef } from 'vue'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { withAllOptions } from '#app/Directives/PlanBuilder/edits'
import { menuKey } from '#app/Services/Portal/context'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { FileManager } from '#app/Utility/records'
import { lackOfActivityType } from '#contract/Catalogues'
import type { IPATDocRequirement } from '#contract/DocRequirements'
import type { EditorLists } from '#contract/PlanEditor'
import { service } from '#framework/modules'
import { root } from '#framework/root'

export default function ActivityTypeItemCtrl() {
  const fileManager = reactive<FileManager>({})
  const editor = useEditor('ActivityType', {
    // A new record needs this empty array, because `AddDocRequirement` searches it and pushes to
    // it.
    blank: () => ({ IPATDocRequirements: [] }),
    complaint: lackOfActivityType,
    files: [{ manager: fileManager, upload: { kind: 'ActivityType', into: 'ImageUrl' } }],
    changes: ['plansChanged'],
    reload: () => service('Menu').get(menuKey()),
  })

  const AllDocRequirements = shallowRef<EditorLists['AllDocRequirements']>()
  const lists = useLoad('Plans\\GetEditorLists', { mask: false, show: (loaded) => (AllDocRequirements.value = loaded.AllDocRequirements) })
  void lists.load()

  // Call this only when both the record and the lists have loaded, as neither is checked here. A
  // requirement that the record already has is left as it is, so repeated calls add it once.
  function AddDocRequirement(DocRequirementID: number) {
    const defaults = editor.form.record!.IPATDocRequirements
    if (defaults.some((each) => each.DocRequirementID === DocRequirementID)) return
    // The server gives it its ids.
    defaults.push(withAllOptions(AllDocRequirements.value![DocRequirementID]!) as IPATDocRequirement)
  }

  return reactive({
    editor,
    fileManager,
    lists,
    AllDocRequirements,
    AddDocRequirement,
    units: computed(() => Object.values(root.RootData?.BaseUnits ?? {})),
  })
}
