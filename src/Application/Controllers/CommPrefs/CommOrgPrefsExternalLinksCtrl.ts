/*
 * Sets up an editable grid of links and has the menu read again when they change. The grid is
 * given the event `externalLinksChanged` to announce its changes, and the listener below answers
 * it.
 */
import { asFlag, asKey, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import { menuKey } from '#app/Services/Portal/context'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'

/**
 * Adds the event to the shared `Events` interface, so that its name is known to the type checker;
 * it carries no arguments.
 */
declare module '#framework/events' {
  interface Events {
    externalLinksChanged: []
  }
}

/**
 * Builds a select column whose first choice is null, for a link that isn't bound to an id. User
 * groups 3 and 5 give [null, 3, 5].
 */
const noneOr = (...ids: (number | undefined)[]) => ({
  cellEditor: 'select',
  cellEditorParams: { values: [null, ...ids] },
  filter: 'number',
})

/** The links at the foot of the members' menus. */
export default function CommOrgPrefsExternalLinksCtrl() {
  const { Individual, Organization } = root.RootData ?? {}
  const ExternalLinksGrid = editableGrid(
    'CRUD\\ExternalLinks',
    [
      { field: 'ExternalLinkID', ...asKey },
      { field: 'URL', minWidth: 280 },
      { field: 'Text', minWidth: 180 },
      { field: 'InWebapp', ...asFlag },
      { field: 'InMobileapp', ...asFlag },
      { field: 'SortOrder', headerName: 'Order', ...asNumber },
      { field: 'PartnerID', ...noneOr(Individual?.PartnerID) },
      { field: 'EmployerID', ...noneOr(Individual?.EmployerID) },
      { field: 'FeatureSetID', ...noneOr(...(Organization?.FeatureSets ?? []).map((each) => each.FeatureSetID)) },
      { field: 'DateAdded', ...asMoment, editable: false },
      { field: 'DateModified', ...asMoment, editable: false },
    ],
    { params: { action: 'browse-links' }, changes: ['externalLinksChanged'], noRowsMessage: 'There are no links yet.' },
  )
  on('externalLinksChanged', () => service('Menu').get(menuKey(), { aside: true }))
  return { ExternalLinksGrid }
}
