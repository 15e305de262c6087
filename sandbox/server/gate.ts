/*
 * Gives the reason to refuse a call, or nothing to let it go on. The first check that applies
 * decides: acting in vain, an unconfirmed address, personal data, and then, for writes not made by
 * staff, a closed account and an organisation out of service.
 */
import { isAmong, openToAll, openToAllActing, openToUnconfirmed, ownWrites, personal } from '#contract/access'
import { writes } from '#contract/effects'
import type { EndpointName } from '#contract/endpoints'
import type { Individual } from '#contract/Menu'
import { isInService } from '../data/statuses'
import { refuse, type Answered, type Call } from './answers'
import { actingEmployerID, actsInVain, isStaff, may, realIndividual, seesPersonalData } from './who'

/** Whether it brings somebody who has left what they had earned. */
const reachesLeaver = (endpoint: EndpointName, { IsMallClosed, IsDepositClosed }: Individual) =>
  (endpoint.startsWith('MerchMall\\') && !IsMallClosed) || (endpoint.endsWith('PaymentInfo') && !IsDepositClosed)

/** Refuses what somebody signed in may not call, whatever it asks for. What it asks for is checked by its answer. */
export function refusalAtGate(endpoint: EndpointName, params: object, call: Call): Answered<never> | undefined {
  // This comes first because `individual` falls back to the person signed in: a call meant for a
  // customer would otherwise be carried out on the caller's own account.
  if (actsInVain(call) && !isAmong(openToAllActing, endpoint))
    return { ...refuse('You may no longer act for this customer.'), ActsNoMore: true }
  const reason = reasonAtGate(endpoint, params, call)
  return reason ? refuse(reason) : undefined
}

function reasonAtGate(endpoint: EndpointName, params: object, call: Call) {
  const real = realIndividual(call)
  // The checks below need somebody signed in; `seesPersonalData` would throw without.
  if (!real || isAmong(openToAll, endpoint)) return undefined
  if (real.NeedsConfirmation && !isAmong(openToUnconfirmed, endpoint)) return 'Please confirm your e-mail address first.'
  if (!seesPersonalData(call) && isAmong(personal, endpoint)) return 'This is private to the person you act for.'

  if (isStaff(call) || !writes(endpoint, params) || endpoint === 'Communication\\SetCommPrefs') return undefined
  if (!real.IsActive && !reachesLeaver(endpoint, real)) return 'Your account is not currently active.'
  const isOfOrganization = may(real, 'org-admin') && !endpoint.startsWith('PartnerSettings\\')
  // An empty `empIDs` list still counts as a write for others, since an empty array is truthy.
  const isOwn = seesPersonalData(call) && isAmong(ownWrites, endpoint) && !('empIDs' in params && params.empIDs)
  return isOfOrganization && !isOwn && !isInService(actingEmployerID(call)) ? 'This organization is disabled.' : undefined
}
