import type { Individual } from '#contract/Menu'
import { day } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { largeOrganization, organizationOf, partners, sourceOfOrganization } from './organizations'

export const samplePassword = 'kestrova'

/** Opens what an organisation's administrators work with. */
const orgAdmin = [
  'org-admin',
  'admin-reporting',
  'admin-reporting-file-upload',
  'challenge-management',
  'event-management',
  'survey-management',
  'surveys-reports',
  'is-reports',
  'chat-moderation',
  'edit-resources',
]
const staff = [
  ...orgAdmin,
  'partner-admin',
  'kestrova-admin',
  'kestrova-admin-tools',
  'kestrova-workstation-docs',
  'kestrova-workstation-whitelist',
  'kestrova-gift-orders',
  'manage-orgs',
  'manage-users',
  'change-billing-plan',
  'change-commissions',
  'view-commissions',
  'change-discounts',
  'refund-escrow',
  'edit-plan-internal',
  'edit-help-item-internal',
  'edit-fulfillment-defaults-internal',
]

/** The accounts to sign in with: three kinds of people who work with the system, and one account for each road in. */
const accounts: [email: string, first: string, last: string, employer: number, more?: Partial<Individual>][] = [
  ['member@example.com', 'Maya', 'Lindqvist', 1, { Alias: 'Maya L.', UniqueID: 'BW-1001', HasFulfillmentChoices: true }],
  ['admin@example.com', 'Andre', 'Okafor', 1, { UniqueID: 'BW-1002', EmployeePermissionList: orgAdmin }],
  ['staff@example.com', 'Sofia', 'Brandt', 4, { IsKestrovaAdmin: true, EmployeePermissionList: staff }],
  ['partner@example.com', 'Peter', 'Novak', 1, { EmployeePermissionList: [...orgAdmin, 'partner-admin'] }],

  ['new@example.com', 'Nora', 'Field', 1, { IsRegistered: false, PromptForTOSAgreement: true }],
  ['details@example.com', 'Dana', '', 1],
  ['questions@example.com', 'Quentin', 'Hale', 1],
  ['expired@example.com', 'Edda', 'Moreau', 1],
  ['ssoterms@harbortransit.test', 'Tilda', 'Boyd', 2, { PromptForTOSAgreement: true }],
  ['sso@harbortransit.test', 'Hugo', 'Marsh', 2],
  ['ssodetails@harbortransit.test', 'Iris', '', 2, { UniqueID: 'HT-8' }],
  ['activate@larkspur.test', 'Lena', 'Ortiz', 3, { IsRegistered: false }],
  ['clinic@larkspur.test', 'Louis', 'Park', 3],
  ['confirm@example.com', 'Cora', 'Weiss', 1, { NeedsConfirmation: true, IsRegistrationConfirmed: false }],
  ['terms@example.com', 'Theo', 'Adler', 1, { PromptForTOSAgreement: true }],
  ['inactive@example.com', 'Ines', 'Duarte', 1, { EligibleAndActive: false, IsActive: false, EligibilityEnd: day(-30) }],
  ['closed@juniper.test', 'June', 'Abbott', 5, { EmployeePermissionList: orgAdmin }],
  ['upgrade@example.com', 'Uma', 'Reyes', 1, { minversion_android: '99.0.0', minversion_ios: '99.0.0' }],
  // Known by their numbers alone.
  ['', 'Otto', 'Lang', 1, { UniqueID: 'BW-1003' }],
  ['', 'Hana', 'Cole', 2, { UniqueID: 'HT-9' }],
  ['years@example.com', 'Yara', 'Stone', 1, { EligibilityStart: day(-2000) }],
  ['crowd@example.com', 'Cleo', 'Banks', 1],
  [
    'points@example.com',
    'Paula',
    'Iversen',
    4,
    {
      FeatureSetID: 8,
      EligibilityStart: `${parseInt(day(0)) - 2}-03-15`,
      HasFulfillmentChoices: true,
      HasDirectDepositSettings: true,
      CurrentUserAllowHomeGyms: false,
    },
  ],
  ['fresh@example.com', 'Finn', 'Archer', 4, { EligibilityStart: day(-3), HasFulfillmentChoices: true }],
  ['devices@example.com', 'Devi', 'Marlow', 1],
  ['large@example.com', 'Lars', 'Greer', largeOrganization, { EmployeePermissionList: orgAdmin }],
  ['health@example.com', 'Helen', 'Sato', 1, { FeatureSetID: 9 }],
  ['bank@example.com', 'Bea', 'Kowalski', 4, { HasFulfillmentChoices: true, HasDirectDepositSettings: true }],
  ['setup@example.com', 'Seth', 'Amari', 4, { HasFulfillmentChoices: true }],
  ['noescrow@example.com', 'Noor', 'Ellis', 4, { HasFulfillmentChoices: true, HasDirectDepositSettings: true }],
  ['several@example.com', 'Sven', 'Rivera', 4, { HasFulfillmentChoices: true, HasDirectDepositSettings: true }],
  ['shopper@example.com', 'Shay', 'Porter', 1, { HasFulfillmentChoices: true, HasDirectDepositSettings: true }],
]

/** Colleagues, who fill lists, teams and rankings. */
const colleagues = [
  'Ada Winter',
  'Ben Carver',
  'Carla Mendes',
  'David Osei',
  'Elif Kaya',
  'Femi Balogun',
  'Grace Lin',
  'Henrik Dahl',
  'Isabel Cruz',
  'Jonas Weber',
  'Kiran Rao',
  'Lucy Hart',
  'Marco Bianchi',
  'Nadia Petrova',
  'Owen Price',
  'Priya Nair',
  'Rosa Jimenez',
  'Samir Haddad',
  'Tara Quinn',
  'Viktor Sokol',
]

export function newPerson(
  EmployeeID: number,
  Email: string,
  FirstName: string,
  LastName: string,
  EmployerID: number,
  more: Partial<Individual> = {},
): Individual {
  const organization = organizationOf(EmployerID)!
  const features = organization.FeatureSets.find((each) => each.FeatureSetID === more.FeatureSetID) ?? organization.FeatureSets[0]!
  return {
    EmployeeID,
    EmployeeIDLong: opaqueID('member', EmployeeID),
    EncryptedEmployeeID: opaqueID('link', EmployeeID),
    Email,
    EmailAliasList: '',
    UniqueID: '',
    FirstName,
    LastName,
    FullName: `${FirstName} ${LastName}`.trim(),
    Alias: '',
    ProfileImage: '',
    IsRegistered: true,
    IsRegistrationConfirmed: true,
    NeedsConfirmation: false,
    PromptForTOSAgreement: false,
    minversion_android: '7.0.0',
    minversion_ios: '7.0.0',
    SpoofedByAdmin: false,
    IsKestrovaAdmin: false,
    EmployeePermissionList: [],
    FeatureSetID: features.FeatureSetID,
    FeatureSet: features,
    IsActive: true,
    EligibleAndActive: true,
    EligibilityStart: day(-400),
    EligibilityEnd: '',
    EmployerID,
    EmployerName: organization.Organization,
    EmployerStatus: 'Active',
    PartnerID: organization.PartnerID,
    PartnerName: partners.current.find((partner) => partner.PartnerID === organization.PartnerID)?.Name,
    IsAppleHealthConnected: false,
    IsSamsungHealthConnected: false,
    CanSyncDeviceData: true,
    GoogleID: '',
    DeviceUserToken: opaqueID('device', EmployeeID),
    CheckInMinimumSeconds: 1200,
    CurrentUserAllowHomeGyms: true,
    AllowBenefit: !!features.AllowBenefit,
    AllowDevices: !!features.AllowDevices,
    AllowDocUploadActivity: true,
    HasDirectDepositSettings: false,
    HasFulfillmentChoices: false,
    ...more,
  }
}

/** Everybody the server knows, as it sends them. */
export const people = remembered((): Individual[] => [
  ...accounts.map(([email, ...rest], index) => newPerson(101 + index, email, ...rest)),
  ...colleagues.map((name, index) => {
    const [first, last] = name.split(' ') as [string, string]
    return newPerson(201 + index, `${first}.${last}@example.com`.toLowerCase(), first, last, 1)
  }),
])

/** By EmployeeID; a person without one has yet to sign up, or signs in at an identity provider. */
export const passwords = remembered(() => {
  const holders = people.current.filter((each) => each.IsRegistered && !sourceOfOrganization(each.EmployerID)?.Outbound)
  return new Map(holders.map((each) => [each.EmployeeID, samplePassword]))
})

export const personByID = (EmployeeID: number | undefined) => people.current.find((each) => each.EmployeeID === EmployeeID)
export const personByEmail = (email: string) =>
  people.current.find((each) => each.Email && each.Email.toLowerCase() === email.trim().toLowerCase())
export const personByLongID = (long: string | undefined) => people.current.find((each) => !!long && each.EmployeeIDLong === long)

/** Adds somebody who signed up or whom an identity provider sent. */
export function addPerson(email: string, first: string, last: string, EmployerID: number, more: Partial<Individual> = {}) {
  const id = Math.max(...people.current.map((each) => each.EmployeeID)) + 1
  const person = newPerson(id, email, first, last, EmployerID, { IsRegistered: false, PromptForTOSAgreement: true, ...more })
  people.current.push(person)
  return person
}
