/*
 * Serves the catalogue of devices and apps that can be connected. One list, serviceCatalogue,
 * stands behind a staff menu share, a table that staff may read, and an editor for single entries.
 * Before the editor stores an entry, its checks compare the entry with the rest of that same list
 * and with the integrations.
 */
import { defaultIntegrations, serviceTexts, type AppDevice } from '#contract/Catalogues'
import { isBlank } from '#contract/rows'
import { integrations } from '../data/integrations'
import { serviceCatalogue } from '../data/serviceCatalogue'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { shareOfMenu } from '../shares/menuShares'
import { table } from '../tables/table'
import { editor } from '../workstation/editor'

shareOfMenu('ServiceCatalogue', (call) =>
  isStaff(call) ? { TandrelServices: serviceCatalogue.current.map(({ ID, Name }) => ({ ID, Name })) } : {},
)

/**
 * Climbs from the given service through stored parents until it meets ID or finds no parent. With
 * 3 under 2 under 1, giving 1 the parent 3 visits 3, then 2, then 1, and is true.
 */
const descendsFrom = (ID: number, { ParentServiceID }: AppDevice): boolean => {
  const parent = serviceCatalogue.find(ParentServiceID)
  return !!parent && (parent.ID === ID || descendsFrom(ID, parent))
}

/**
 * A check that passes leaves a false value in the list, not a text. Names are compared trimmed and
 * in lower case, and the service's own ID is skipped so that it does not clash with itself.
 */
function problems(service: AppDevice) {
  const { ID, Name, Logo, ParentServiceID, IntegrationID } = service
  const name = Name?.trim().toLowerCase()
  return [
    !name && 'Name is required.',
    serviceCatalogue.current.some((each) => each.ID !== ID && each.Name.trim().toLowerCase() === name) && 'Another service has this name.',
    !Logo?.trim() && 'Logo is required.',
    !isBlank(ParentServiceID) && !serviceCatalogue.find(ParentServiceID) && 'The parent device does not exist.',
    descendsFrom(ID, service) && 'A device can not be its own parent.',
    !isBlank(IntegrationID) && !integrations.find(IntegrationID) && 'There is no integration with this ID.',
  ]
}

export const answers: Answers = {
  ...table('CRUD\\TandrelServices', {
    stored: serviceCatalogue,
    columns: {
      ID: 'key',
      Name: 'text',
      IsActive: 'flag',
      SortOrderGroup: 'number',
      DefaultIntegrationWeb: 'text',
      DefaultIntegrationAndroid: 'text',
      DefaultIntegrationiOS: 'text',
    },
    mayRead: isStaff,
  }),

  ...editor('AppDevice', {
    stored: serviceCatalogue,
    fields: [
      ...serviceTexts,
      ...defaultIntegrations,
      ...(['Name', 'Logo', 'IsActive', 'SortOrderGroup', 'ParentServiceID', 'IntegrationID', 'IsAggregator'] as const),
      ...(['CanConnectGF', 'CanConnectSH', 'CanConnectAH', 'CanConnectValidic'] as const),
      ...(['AndroidAppID', 'iOSAppID', 'iOSUrlScheme', 'ValidicID'] as const),
    ],
    blank: () => ({ IsActive: false }),
    problems,
  }),
}
