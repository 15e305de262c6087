import type { FeatureSet, Organization } from './Menu'

export type OnOrOff = 'on' | 'off'

declare module './Menu' {
  /** What only those get who administer the group. */
  interface FeatureSet {
    /** The group has a sign-in page of its own, whose address ends in `Slug`. */
    CustomLoginChoice?: OnOrOff
    Slug?: string
    /** People may sign up with the invitation code `ShortCode`. */
    PublicSignUpChoice?: OnOrOff
    ShortCode?: string
    needsRegistrationConfirmationChoice?: OnOrOff
    WelcomeEmailInky?: string
    AvailableBiometricForms?: { BiometricFormID: number; Title: string }[]
    HasResources?: boolean
  }
}

export const billingFlags = ['BillChallengesOnDemand', 'BillEventsOnDemand', 'BillSurveysOnDemand'] as const
export type BillingFlags = Pick<Organization, (typeof billingFlags)[number]>

declare module './endpoints' {
  interface Endpoints {
    /** The user groups of the organisation acted for, archived ones too, without their `Plan`. */
    'CompanySettings\\Products\\GetOrganizationFeatureSets': { params: object; payload: { FeatureSets: FeatureSet[] } }
    /** Stores all or nothing. What the sender may not edit stays, and so does a group that is left out. A refusal has a line for each fault. */
    'CompanySettings\\Products\\SaveOrganizationFeatureSets': {
      params: { featuresets: FeatureSet[]; billing?: BillingFlags }
      payload: { FeatureSets: FeatureSet[] }
    }
  }
}
