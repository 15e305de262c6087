import type { SupportPref, SupportSettings } from './CompanySettings'
import type { Partner } from './Menu'

export interface ClientOrganization {
  EmployerID: number
  Organization: string
  Status: string
  StatusStart: string
  /** How many people are eligible today. */
  Members: number
  Administrators: string
  Website: string
}

/** An organisation, and its first administrator. */
export interface NewOrganization {
  name?: string
  firstName?: string
  lastName?: string
  email?: string
}

export const newOrganizationLengths = { name: 100, firstName: 200, lastName: 200, email: 200 }
export const organizationNeedsName = 'Please enter a name for the organization.'

/** The partner is that of the organisation acted for. */
declare module './endpoints' {
  interface Endpoints {
    'PartnerSettings\\Profile\\GetPartner': { params: object; payload: Partner }
    'PartnerSettings\\Profile\\SavePartner': { params: { partner: Partner }; payload: Partner }
    'PartnerSettings\\Profile\\GetSupportSettings': { params: object; payload: SupportSettings }
    'PartnerSettings\\Profile\\SaveSupportPref': { params: { supportPref: SupportPref }; payload: SupportPref }
    'PartnerSettings\\Organizations\\GetOrganizations': { params: object; payload: ClientOrganization[] }
    /** It starts in set-up, and its administrator gets a mail. */
    'PartnerSettings\\Organizations\\CreateOrganization': { params: { addOrg: NewOrganization }; payload: { EmployerID: number } }
  }
}
