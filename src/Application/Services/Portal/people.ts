import type { FoundIndividual } from '#contract/ActAs'
import type { ParamsOf } from '#contract/endpoints'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { root } from '#framework/root'

/** The organisations whose name holds the text, from three letters on. */
export function refreshOrgs(text: string) {
  const wanted = text.toLowerCase()
  return text.length < 3 ? [] : (root.RootData?.Organizations ?? []).filter((each) => each.Organization.toLowerCase().includes(wanted))
}

/** The people whom the server finds, from two letters on; a refusal is told and asked anew the next time. */
export async function searchIndividuals(params: ParamsOf<'IndividualSearch'>): Promise<FoundIndividual[]> {
  if (params.searchText.length < 2) return []
  const reply = await maskedCall('IndividualSearch', params, { cacheSeconds: Infinity, mask: false, onFailure: notLoaded })
  return (reply?.success && reply.payload) || []
}

export const refreshOrgIndividuals = (searchText: string) =>
  searchIndividuals({ organization: root.RootData?.Individual?.EmployerID, searchText })
