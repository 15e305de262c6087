/*
 * Loads the integrations with their types and decides which of them match the search. The lists
 * are sorted when they arrive, and filterIntegrations tests one entry against the current filter.
 * The event integrationsChanged, which the provider screen names in its writes, brings a refresh.
 */
import { reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { CapabilityKind, Integration } from '#contract/Integrations'
import { on } from '#framework/events'

declare module '#framework/events' {
  interface Events {
    integrationsChanged: []
  }
}

/**
 * An active entry against an inactive one gives 0 - 1 = -1 and comes first. On a tie the swapped
 * operands put "Zeta" before "Alpha".
 */
const activeFirstThenFromZ = (one: Integration, other: Integration) =>
  Number(other.IsActive) - Number(one.IsActive) || other.Name.localeCompare(one.Name)

/** The catalogue of integrations, to search and to filter. */
export default function CompanyIntegrationsCtrl() {
  const list = useLoad('CompanySettings\\Integrations\\GetIntegrations', {
    show({ integrations, integrationTypes }) {
      screen.integrations = integrations.sort(activeFirstThenFromZ)
      screen.integrationTypes = integrationTypes.sort((one, other) => one.Name.localeCompare(other.Name))
    },
  })
  const screen = reactive({
    list,
    integrations: undefined as Integration[] | undefined,
    integrationTypes: [] as CapabilityKind[],
    integrationFilterParams: { searchTerm: '', integrationType: null as string | null },

    filterIntegrations({ Name, IntegrationTypes }: Integration): boolean {
      const { searchTerm, integrationType } = screen.integrationFilterParams
      // No chosen type lets any integration through, and an empty search text is contained in
      // every name, so the untouched filter shows the full list.
      const hasType = !integrationType || IntegrationTypes.some((each) => each.Name === integrationType)
      return hasType && Name.toLowerCase().includes(searchTerm.trim().toLowerCase())
    },
  })
  onContext(() => void list.load())
  on('integrationsChanged', () => void list.refresh())
  return screen
}
