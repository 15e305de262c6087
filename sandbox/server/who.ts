import type { Permission } from '#contract/access'
import type { Individual } from '#contract/Menu'
import type { Call } from './answers'
import { organizationOf } from '../data/organizations'
import { people, personByID } from '../data/people'
import type { Person } from '../data/person'

/** The person signed in. */
export const realIndividual = ({ session }: Call) => personByID(session.employeeID)

/** What a person may do. The permissions of a closed account stay stored, for the day it is opened again. */
export const permissionsOf = (person: Individual | undefined) =>
  (person?.EmployeePermissionList?.length && person.IsActive && person.EmployeePermissionList) || []
export const may = (person: Individual | undefined, permission: Permission) => permissionsOf(person).includes(permission)

/** Staff act as anybody, a partner's administrator within the partner. An employer acts as none of its employees. */
export const mayActAs = (real: Individual, other: Individual) =>
  real === other || may(real, 'kestrova-admin-tools') || (may(real, 'partner-admin') && real.PartnerID === other.PartnerID)

/** Whom the person signed in may find by name and report for: an organisation's administrator also its people. */
export const looksAfter = (real: Individual, other: Individual) =>
  mayActAs(real, other) || (may(real, 'org-admin') && real.EmployerID === other.EmployerID)

/** The member the app acts for: the cookie `ai` names somebody else than the person signed in. */
export function individual(call: Call): (Person & Pick<Individual, 'SpoofedByAdmin'>) | undefined {
  const real = realIndividual(call)
  const other = call.cookies.ai && people.current.find((each) => each.EncryptedEmployeeID === call.cookies.ai)
  if (!real || !other || other === real || !mayActAs(real, other)) return real
  const acted = { ...other, SpoofedByAdmin: true }
  if (may(real, 'kestrova-admin-tools')) return { ...acted, IsMallClosed: false, IsDepositClosed: false }
  // What only the person may do isn't offered either.
  const FeatureSet = acted.FeatureSet && { ...acted.FeatureSet, AllowBiometrics: false }
  return { ...acted, FeatureSet, AllowDocUploadActivity: false, HasFulfillmentChoices: false, HasDirectDepositSettings: false }
}

/** The cookie `ai` names somebody for whom the person signed in may not act, or no longer. */
export function actsInVain(call: Call) {
  const real = realIndividual(call)
  const { ai } = call.cookies
  return !!real && !!ai && ai !== real.EncryptedEmployeeID && individual(call) === real
}

/** Whether the person signed in has a permission over an organisation: their own, one of their partner's, or as staff any. */
export function mayManage(call: Call, EmployerID: number | undefined, permission: Permission = 'org-admin') {
  const real = realIndividual(call)
  const organization = organizationOf(EmployerID)
  if (!organization || !may(real, permission)) return false
  return (
    may(real, 'kestrova-admin-tools') ||
    real!.EmployerID === EmployerID ||
    (may(real, 'partner-admin') && real!.PartnerID === organization.PartnerID)
  )
}

/** Our own staff stay staff while they act for somebody. */
export const isStaff = (call: Call) => may(realIndividual(call), 'kestrova-admin-tools')

/** Whoever has left reads their own records, and is offered nothing to do. */
export const hasLeft = (call: Call) => !realIndividual(call)!.IsActive

/** The organisation acted for, which is that of the member acted for. */
export const actingEmployerID = (call: Call) => individual(call)!.EmployerID!
export const actingOrganization = (call: Call) => organizationOf(actingEmployerID(call))!

/** Whether the person signed in administers the organisation acted for. */
export const isAdmin = (call: Call) => mayManage(call, actingEmployerID(call))

/** Health data, survey answers, documents and payment settings are for the person alone, and for our staff. */
export const seesPersonalData = (call: Call) => isStaff(call) || individual(call)!.EmployeeID === realIndividual(call)!.EmployeeID
