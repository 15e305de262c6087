/*
 * Holds the sandbox's brands, partners and organisations in memory, each list behind `remembered`
 * and read through `.current`. User groups have no list of their own: they sit inside their
 * organisation's FeatureSets, so a search over all groups has to flatten the organisations first.
 * A sample group is put together by spreading, from `everything` through the plan and the sign-in
 * choices to its own fields, and the later value wins. An organisation points to its brand by
 * BrandingID, and the brand look-ups follow that number and add the sign-in source.
 */
import type { BrandRecord } from '#contract/Branding'
import type { OnOrOff } from '#contract/FeatureSets'
import type { FeatureSet, Organization, Partner } from '#contract/Menu'
import { settings } from '#settings'
import { remembered } from '../server/state'
import { authSources, sourceForSignIn } from './authSources'
import { idAfter, sampleID } from '../tools/ids'

/**
 * Fields of the contract's Organization that a record leaves out, so code that needs the full type
 * has to supply them itself.
 */
type Derived = 'CurrentStatus' | 'PendingStatus' | 'HasRewards' | 'HasBiometrics' | 'FeatureSetsActive' | 'ActiveEmployerGroups'

/** An organisation as the server keeps it; `accounts/views.ts` says what each role gets of it. */
export interface OrganizationRecord extends Omit<Organization, Derived> {
  /**
   * The samples use the numbers of `partners`, but the type doesn't check that such a partner
   * exists.
   */
  PartnerID: number
  /**
   * `brandOf` matches this with a brand; a number that no brand has leads to the first brand, not
   * to an error.
   */
  BrandingID: number
  /** Its user groups, the archived too. */
  FeatureSets: FeatureSet[]
}

/**
 * Logos get a full address with the origin, while the paths in `documents` start at the root and
 * have none.
 */
const content = `${settings.contentOrigin}/content`
/**
 * Spread last into each sample brand, so a brand that needs its own terms must set them after the
 * spread.
 */
const documents = {
  TOSFilePath: '/content/terms.html',
  PrivacyPolicyFilePath: '/content/privacy.html',
  PrivacyPolicyFilePathAdditional: '/content/privacy-health.html',
  TOSAdminFilePath: '/content/terms-administrators.html',
}

/**
 * The order matters: the first brand is the one that `brandWhere` falls back on. A brand without a
 * Host can't be found by host, only by organisation or as that fallback.
 */
export const brands = remembered((): (BrandRecord & { BrandingID: number; Host?: string })[] => [
  {
    BrandingID: 1,
    Name: 'Kestrova',
    BrandingName: 'Kestrova',
    AppName: 'Kestrova',
    AppScheme: 'kestrova',
    LegalName: 'Kestrova Ltd.',
    LandingPageUrl: 'https://www.kestrova.test',
    SmallLogoUrl: `${content}/kestrova.svg`,
    LargeLogoUrl: `${content}/kestrova.svg`,
    GooglePlayUrl: 'https://play.kestrova.test/store/apps/details?id=test.kestrova.app',
    ITunesUrl: 'https://store.kestrova.test/app',
    FacebookURL: 'https://social.kestrova.test/friends',
    LinkedInURL: 'https://social.kestrova.test/work',
    TwitterURL: 'https://social.kestrova.test/news',
    SupportEmail: 'support@kestrova.test',
    SupportPhone: '555-0100',
    AddressLine1: '12 Mill Lane',
    AddressLine2: 'Portland, OR 97201',
    ...documents,
  },
  {
    BrandingID: 2,
    Name: 'Larkspur Life',
    BrandingName: 'Larkspur Life',
    AppName: 'Larkspur Life',
    AppScheme: 'larkspurlife',
    LegalName: 'Larkspur Life Inc.',
    LandingPageUrl: 'https://www.larkspur.test',
    SmallLogoUrl: `${content}/larkspur.svg`,
    LargeLogoUrl: `${content}/larkspur.svg`,
    PoweredByLogoURL: `${content}/kestrova.svg`,
    SupportEmail: 'care@larkspur.test',
    SupportPhone: '555-0140',
    ...documents,
  },
  {
    BrandingID: 3,
    Host: 'harbor.localhost',
    AuthSourceID: 1,
    Name: 'Harbor Life',
    BrandingName: 'Harbor Life',
    AppName: 'Harbor Life',
    AppScheme: 'harborlife',
    LegalName: 'Harbor Transit Authority',
    LandingPageUrl: 'https://www.harbortransit.test',
    SmallLogoUrl: `${content}/harbor-life.svg`,
    LargeLogoUrl: `${content}/harbor-life.svg`,
    SupportEmail: 'life@harbortransit.test',
    ...documents,
  },
])

export const partners = remembered((): Partner[] => [
  { PartnerID: 1, Name: 'Kestrova', Website: 'https://www.kestrova.test', HasApp: true, BillPartner: false, EscrowPartner: false },
  { PartnerID: 2, Name: 'Meridian Benefits', Website: 'https://www.meridian.test', HasApp: true, BillPartner: true, EscrowPartner: false },
])

/** What a sample group has unless it says otherwise. */
export const everything = {
  IndNameSingle: 'employee',
  IndNamePlural: 'employees',
  AllowBenefit: true,
  AllowChallenges: true,
  AllowGoals: true,
  AllowEvents: true,
  AllowLearn: true,
  AllowDiscounts: true,
  AllowSurveys: true,
  AllowBiometrics: true,
  BiometricFormID: 1,
  AllowHealthcard: true,
  AllowDevices: true,
  CustomLoginChoice: 'off' as OnOrOff,
  PublicSignUpChoice: 'off' as OnOrOff,
  needsRegistrationConfirmationChoice: 'on' as OnOrOff,
}

/**
 * Spread this after `everything`, whose 'off' would otherwise win. `as const` keeps 'on' a literal
 * type instead of widening it to string. With page('harbor') the Crew group gets CustomLoginChoice
 * 'on' and the slug 'harbor'.
 */
const page = (Slug: string) => ({ CustomLoginChoice: 'on', Slug }) as const
/**
 * Works as `page` does, for sign-up by a code: the same order of spreading applies.
 */
const code = (ShortCode: string) => ({ PublicSignUpChoice: 'on', ShortCode }) as const

/** Each sample organisation has a copy of the usual plan, so that an edit stays with it. */
export const usualPlanID = (EmployerID: number) => (EmployerID === 1 ? 1 : sampleID(`Plan of ${EmployerID}`))
/**
 * Groups of one organisation that use this share a plan: groups 1, 2 and 3 all have PlanID 1. A
 * group on another plan, or on none, spreads `everything` and sets PlanID itself, as groups 5, 8
 * and 9 do.
 */
const usual = (EmployerID: number) => ({ ...everything, PlanID: usualPlanID(EmployerID) })

/** Has 5,000 members in 60 groups. */
export const largeOrganization = 20
/**
 * The payout and people samples use this constant too, so the number can change here alone.
 */
export const organizationWithoutEscrow = 6

/**
 * FeatureSetIDs are unique across all organisations, not just within one, because `newGroup`
 * numbers them together. The people samples refer to groups 8 and 9 by number, so these have to
 * stay with organisations 4 and 1.
 */
export const organizations = remembered((): OrganizationRecord[] => [
  {
    EmployerID: 1,
    Organization: 'Brightwater Foods',
    LegalName: 'Brightwater Foods Inc.',
    Website: 'https://www.brightwater.test',
    CreatedByName: 'Peter Novak',
    SmallLogoPath: `${content}/brightwater.svg`,
    LargeLogoPath: `${content}/brightwater.svg`,
    PartnerID: 2,
    BrandingID: 1,
    FeatureSets: [
      { FeatureSetID: 1, Name: 'All employees', ...usual(1), ...code('BRIGHT'), AllowRequirements: true },
      { FeatureSetID: 2, Name: 'Seasonal staff', ...usual(1), ...code('SUMMER'), AllowBenefit: false, AllowBiometrics: false },
      { FeatureSetID: 3, Name: 'Pilot 2019', ...usual(1), IsArchived: true },
      {
        FeatureSetID: 9,
        Name: 'Complete health',
        ...everything,
        PlanID: 3,
        AllowRequirements: true,
        HasCompleteHealth: true,
        HasHRAs: true,
        MaxAllowedActiveGoals: 2,
      },
    ],
  },
  {
    EmployerID: 2,
    Organization: 'Harbor Transit',
    Website: 'https://www.harbortransit.test',
    SmallLogoPath: `${content}/harbor.svg`,
    PartnerID: 2,
    BrandingID: 3,
    FeatureSets: [
      { FeatureSetID: 4, Name: 'Crew', ...usual(2), ...page('harbor'), IndNameSingle: 'crew member', IndNamePlural: 'crew members' },
    ],
  },
  {
    EmployerID: 3,
    Organization: 'Larkspur Clinic',
    SmallLogoPath: '',
    PartnerID: 1,
    BrandingID: 2,
    FeatureSets: [{ FeatureSetID: 5, Name: 'Staff', ...everything, ...page('larkspur'), PlanID: null }],
  },
  {
    EmployerID: 4,
    Organization: 'Kestrova',
    SmallLogoPath: `${content}/kestrova.svg`,
    PartnerID: 1,
    BrandingID: 1,
    FeatureSets: [
      { FeatureSetID: 6, Name: 'Team', ...usual(4) },
      { FeatureSetID: 8, Name: 'Points program', ...everything, PlanID: 2 },
    ],
  },
  {
    EmployerID: 5,
    Organization: 'Juniper Books',
    SmallLogoPath: '',
    PartnerID: 2,
    BrandingID: 1,
    FeatureSets: [{ FeatureSetID: 7, Name: 'Everybody', ...usual(5), ...page('juniper') }],
  },
  {
    EmployerID: organizationWithoutEscrow,
    Organization: 'Alder Street Studio',
    SmallLogoPath: '',
    PartnerID: 1,
    BrandingID: 1,
    FeatureSets: [{ FeatureSetID: 10, Name: 'Everybody', ...usual(organizationWithoutEscrow) }],
  },
  {
    EmployerID: largeOrganization,
    Organization: 'Tallgrass Freight',
    SmallLogoPath: '',
    PartnerID: 1,
    BrandingID: 1,
    FeatureSets: [{ FeatureSetID: 20, Name: 'Everybody', ...usual(largeOrganization) }],
  },
])

/**
 * Gives the stored record itself, so a change to the result changes the list. An undefined or
 * unknown ID gives undefined.
 */
export const organizationOf = (EmployerID: number | undefined) => organizations.current.find((each) => each.EmployerID === EmployerID)

export const everyEmployerID = () => organizations.current.map(({ EmployerID }) => EmployerID)

/**
 * A group without IsArchived counts as active: organisation 1 keeps groups 1, 2 and 9 and loses 3.
 */
export const activeGroupsOf = ({ FeatureSets }: OrganizationRecord) => FeatureSets.filter((each) => !each.IsArchived)

/** It has every product but rewards, which need a plan. */
export function newGroup(Name: string): FeatureSet {
  // Looks at the groups of every organisation, since an ID must be free among all of them. The new
  // group isn't stored here; its ID counts for the next one only when the caller has put it into
  // an organisation.
  const FeatureSetID = idAfter(
    organizations.current.flatMap((each) => each.FeatureSets),
    'FeatureSetID',
  )
  // These values come after the spread because `everything` has AllowBenefit true.
  return { FeatureSetID, Name, ...everything, AllowBenefit: false, PlanID: null }
}

/**
 * Takes the first brand that passes the test, so callers always get a brand to show.
 */
function brandWhere(is: (brand: (typeof brands.current)[number]) => boolean): BrandRecord {
  // A host such as 'localhost' matches no Host and gives brand 1. The `!` relies on the list never
  // being empty.
  const brand = brands.current.find(is) ?? brands.current[0]!
  const source = authSources.find(brand.AuthSourceID)
  // A copy, so that the stored brand keeps only its AuthSourceID. AuthSource is undefined when no
  // source was found.
  return { ...brand, AuthSource: source && sourceForSignIn(source) }
}

/**
 * Organisation 2 has BrandingID 3 and so gets Harbor Life; an unknown organisation has no
 * BrandingID to match and gets the first brand.
 */
export const brandOf = (EmployerID: number | undefined) => brandWhere((each) => each.BrandingID === organizationOf(EmployerID)?.BrandingID)
/** A brand may have its pages on a host of its own. */
export const brandAt = (host: string) => brandWhere((each) => each.Host === host)
