/*
 * Edits one recommendation, with a criteria builder that works on the same form. Clicking a row in
 * the tag or label grid passes its ID to the builder. Two watchers keep the address fields in step
 * with the loaded record and with the chosen object.
 */
import { reactive, watch } from 'vue'
import { useCriteriaBuilder } from '#app/Controllers/HealthTags/criteriaBuilder'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import { asKey } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import type { Recommendation } from '#contract/Recommendations'

export default function RecommendationItemCtrl() {
  const vm = reactive({ externalURL: false })
  const editor: Editor<Recommendation> = useEditor('Recommendation', {
    complaint: ({ Title }) => !Title?.trim() && 'A recommendation needs a title.',
    // An external address counts first, so one that is out of sight must not be stored; a colleague's was never in sight.
    toServer(edited, stored) {
      // Say the box is not ticked. If an address was loaded, it was in sight and becomes empty; if
      // none was loaded but the server now holds one, that one is kept.
      const hidden = editor.form.loaded?.LinkedURLExternal ? '' : stored.LinkedURLExternal
      return { ...edited, LinkedURLExternal: vm.externalURL ? edited.LinkedURLExternal?.trim() : hidden }
    },
    changes: ['recommendationsChanged'],
  })
  const builder = useCriteriaBuilder(editor.form)

  watch(
    () => editor.form.loaded,
    (stored) => (vm.externalURL = !!stored?.LinkedURLExternal),
  )
  // The address was made from the object, and goes with it.
  watch(
    () => editor.form.record?.DefaultLinkedObject,
    (object, before) => before && !object && (editor.form.record!.LinkedURL = ''),
  )

  return {
    editor,
    builder,
    vm,
    // An object of the former type does not fit the new one, so it goes together with its address.
    // Needs a loaded record, as `record` is taken to be present.
    objectTypeChanged: () => Object.assign(editor.form.record!, { DefaultLinkedObject: null, LinkedURL: '' }),
    // The first argument tells the builder what kind of thing the name refers to; the grids below
    // use `tag` and `label` in the same way.
    addFeatureSetField: (name: string) => builder.refer('featureset', name),
    addOrgField: (name: string) => builder.refer('organization', name),
    TagsGrid: readonlyGrid(
      'CRUD\\HealthTags',
      [
        { field: 'HealthTagID', headerName: 'ID', ...asKey },
        { field: 'Name', minWidth: 200 },
        { field: 'PrimaryPillar', headerName: 'Primary Pillar' },
        { field: 'Criteria', minWidth: 280 },
      ],
      { onRowClicked: ({ data }) => builder.refer('tag', data.HealthTagID) },
    ),
    LabelsGrid: readonlyGrid(
      'CRUD\\BiometricLabels',
      [{ field: 'BiometricLabelID', headerName: 'ID', ...asKey }, { field: 'Biometric', minWidth: 200 }, { field: 'Label' }],
      { onRowClicked: ({ data }) => builder.refer('label', data.BiometricLabelID) },
    ),
  }
}
