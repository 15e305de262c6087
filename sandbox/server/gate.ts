import type { EndpointName } from '#contract/endpoints'
import { constants } from '../data/constants'
import { statusOf } from '../data/statuses'
import type { Call } from './answers'
import { writes } from './effects'
import { actingEmployerID, isStaff, may, realIndividual, seesPersonalData } from './who'

/** Nobody needs to be signed in to sign in, to read how that is done, or to read a public plan. */
export const isOpen = (endpoint: string) =>
  endpoint.startsWith('Auth\\') || ['Help\\ShowHelp', 'MyBenefits\\BenefitDetails'].includes(endpoint)

/** What the console's frame asks, also around the screen that holds somebody whose address isn't confirmed. */
const ofFrame = ['Menu', 'MenuBadges', 'Help\\SearchHelp']

/** By how the names begin: a person's health data, survey answers, documents and payment settings, and what spends their rewards. */
const personal = [
  'MyHealth\\',
  'Biometrics\\',
  'RewardSettings\\',
  'MerchMall\\PlaceMerchOrder',
  'MerchMall\\ToggleShoppingListAutoOrder',
  'Surveys\\GetSurvey',
  'Surveys\\SubmitSurvey',
  'AddActivity\\AddDoc',
  'AddActivity\\AddReportBiometric',
]

/** Why somebody signed in may not make such a call, whatever it asks for. What it asks for is checked by its answer. */
export function refusalAtGate(endpoint: EndpointName, params: object, call: Call): string | undefined {
  const real = realIndividual(call)
  if (!real || isOpen(endpoint)) return undefined
  if (real.NeedsConfirmation && !ofFrame.includes(endpoint)) return 'Please confirm your e-mail address first.'
  if (!seesPersonalData(call) && personal.some((each) => endpoint.startsWith(each))) return 'This is private to the person you act for.'

  if (isStaff(call) || !writes(endpoint, params) || endpoint === 'Communication\\SetCommPrefs') return undefined
  if (!real.IsActive) return 'Your account is not currently active.'
  const isDeactivated = statusOf(actingEmployerID(call)).CurrentStatus?.Status === constants.OrganizationStatus.Inactive
  const isOfOrganization = may(real, 'org-admin') && !endpoint.startsWith('PartnerSettings\\')
  return isDeactivated && isOfOrganization ? 'This organization is disabled.' : undefined
}
