/*
 * Sets up one editable grid of triggers, limited to the employer of the signed-in individual. The
 * user groups offered in its columns are read from the root data once, when the controller is set
 * up, and an absent list counts as empty.
 */
import { editableGrid } from '#app/Services/Grid/grids'
import { triggerColumns } from '#app/Services/Triggers/columns'
import { featureSetTriggerValues } from '#contract/Triggers'
import { root } from '#framework/root'

/** The e-mails that the server schedules for the organisation's user groups. */
export default function CommOrgPrefsTriggersCtrl() {
  const { Individual, Organization } = root.RootData ?? {}
  const values = featureSetTriggerValues(Organization?.FeatureSets?.map((each) => each.FeatureSetID) ?? [])
  const TriggersGrid = editableGrid('CRUD\\Triggers', triggerColumns(values), {
    params: { action: 'browse-communications', EmployerID: Individual?.EmployerID },
    noRowsMessage: 'There are no triggers yet.',
  })
  return { TriggersGrid }
}
