/*
 * Gives staff two editable grids and a sync test, held on one reactive object that the page can
 * bind to. The preference columns are made from the organisation's feature sets in the root data,
 * so they are made anew when those sets change. The preferences grid names eligibilityPrefsChanged
 * as its change, and the caller's callback listens to that event.
 */
import { reactive, watch } from 'vue'
import { requirementFlags, type EligibilityPref, type TestSync } from '#contract/ManageUsers'
import { asButtons, asFlag, asKey } from '#app/Services/Grid/columnKinds'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { editableGrid } from '#app/Services/Grid/grids'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { on } from '#framework/events'
import { root } from '#framework/root'

declare module '#framework/events' {
  interface Events {
    eligibilityPrefsChanged: []
  }
}

function prefColumns(): ColumnDef<EligibilityPref>[] {
  const groups = root.RootData?.Organization?.FeatureSets ?? []
  return [
    { field: 'CustomerEligibilityPrefID', headerName: 'ID', ...asKey },
    {
      field: 'FeatureSetID',
      headerName: 'User Group',
      minWidth: 170,
      filter: false,
      cellEditor: 'inCellSelectEditor',
      cellEditorParams: { values: groups, dataVal: 'FeatureSetID', dataLabel: 'Name', allowEmpty: true },
      // An ID held as text still matches, as '7' finds set 7. An ID without a set shows as itself,
      // and an empty one as "All".
      valueFormatter: ({ value }) => (value ? (groups.find((each) => each.FeatureSetID === Number(value))?.Name ?? String(value)) : 'All'),
    },
    { field: 'IntegrationName', headerName: 'Integration', minWidth: 150 },
    { colId: 'sync', ...asButtons, minWidth: 120 },
    { field: 'BlockManualEditsReason', minWidth: 220 },
    ...[...requirementFlags, 'BlockHistory' as const].map((field) => ({ field, ...asFlag })),
  ]
}

/** What our staff keep beside an organisation's users. */
export function useStaffPanels(onPrefsChanged: () => unknown) {
  const panels = reactive({
    CustomerEligibilityPrefsGrid: editableGrid('CRUD\\CustomerEligibilityPrefs', prefColumns(), { changes: ['eligibilityPrefsChanged'] }),
    EmployerGroupsGrid: editableGrid('CRUD\\EmployerGroups', [
      { field: 'EmployerGroupID', headerName: 'ID', ...asKey },
      { field: 'GroupName' },
      { field: 'ParentNoun' },
      { field: 'ApprovalVerbPast' },
      { field: 'IsArchived', headerName: 'Archived', ...asFlag },
    ]),
    /** The last test run. */
    sync: undefined as (TestSync & { manualSyncSuccess: boolean; manualSyncMsg?: string }) | undefined,
    testSync,
  })

  // Compared as JSON text, so a list that is renewed but equal leaves the columns alone.
  watch(
    () => JSON.stringify(root.RootData?.Organization?.FeatureSets),
    () => panels.CustomerEligibilityPrefsGrid.setColumns(prefColumns()),
  )
  on('eligibilityPrefsChanged', onPrefsChanged)
  return panels

  async function testSync({ CustomerEligibilityPrefID }: EligibilityPref) {
    // Emptied first, so that an earlier result never passes for this run's, even when no reply
    // comes.
    panels.sync = undefined
    const reply = await maskedCall(
      'ManageUsers\\TestSync',
      { customerEligibilityPrefID: CustomerEligibilityPrefID },
      { quiet: true, onFailure: notLoaded },
    )
    // The payload is spread first, so the reply's own success and message win over fields of the
    // same name.
    if (reply) panels.sync = { ...reply.payload, manualSyncSuccess: reply.success, manualSyncMsg: reply.message }
  }
}
