/*
 * Defines editable grids over the tables of user groups, their change log and the organisation's
 * challenge strategies. Each call builds a new grid, which the calling screen keeps.
 */
import { asDay, asFlag, asKey } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'

/**
 * Shared by columns that hold the ID of another record, as against `asKey`, which the grids here
 * use for their own IDs.
 */
const asID = { width: 130, filter: 'number', cellEditor: 'numberEditor' }

/**
 * `featureSetsChanged` is the event on which `CompanyProductsCtrl` refreshes the change log and
 * the hub reads the menu data again.
 */
export const featuresetsGrid = () =>
  editableGrid(
    'CRUD\\FeatureSets',
    [
      { field: 'FeatureSetID', ...asKey },
      { field: 'Name', minWidth: 220 },
      { field: 'IsArchived', ...asFlag },
      { field: 'AllowBenefit', ...asFlag },
      { field: 'PlanID', ...asKey },
    ],
    { changes: ['featureSetsChanged'], searched: ['Name'] },
  )

/**
 * Sorted by descending ID, so the highest ID comes first. The two names are shown but cannot be
 * edited.
 */
export const featuresetChangesGrid = () =>
  editableGrid(
    'CRUD\\FeatureSetChanges',
    [
      { field: 'FeatureSetChangeID', headerName: 'ID', ...asKey, sort: 'desc' },
      { field: 'FeatureSetID', ...asID },
      { field: 'FeatureSetName', headerName: 'Group', editable: false },
      { field: 'ChangeDate', headerName: 'Day', ...asDay },
      { field: 'Description', headerName: 'Change', minWidth: 280 },
      { field: 'ChangedByName', headerName: 'By', editable: false },
    ],
    { searched: ['FeatureSetName', 'Description', 'ChangedByName'], noRowsMessage: 'Nothing has been changed yet.' },
  )

export const challengeStrategiesGrid = () =>
  editableGrid(
    'CRUD\\OrganizationChallengeStrategies',
    [
      { field: 'OrganizationChallengeStrategyID', headerName: 'ID', ...asKey },
      { field: 'ChallengeStrategyID', ...asID },
      { field: 'Name', minWidth: 180, editable: false },
      { field: 'DateAdded', headerName: 'Added', ...asDay, editable: false },
    ],
    { searched: ['Name'], noRowsMessage: 'The organization has no challenge strategy.' },
  )
