import type { Individual } from '#contract/Menu'
import { day, moment, todayIn } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { activeGroupsOf, organizationOf, partners } from './organizations'
import { hasChoices, hasDepositAfterwards, hasMallAfterwards } from './payoutWays'
import { planByID } from './plans'
import { statusOf } from './statuses'

export const genders = [
  { GenderID: 1, Name: 'Female' },
  { GenderID: 2, Name: 'Male' },
  { GenderID: 3, Name: 'Non-binary' },
]

type Ids = Required<Pick<Individual, 'EmployeeID' | 'EmployerID' | 'FeatureSetID'>>
type Source = Ids & Pick<Individual, 'FirstName' | 'LastName' | 'EligibilityStart' | 'EligibilityEnd'> & { TimeZone?: string }

const employerOf = ({ EmployerID }: Source) => organizationOf(EmployerID)!
const groupOf = (person: Source) => employerOf(person).FeatureSets.find((each) => each.FeatureSetID === person.FeatureSetID)
/** By the clock of the person's latest call, so that runs and reports, which nobody's phone asks for, agree with it. */
export const dayOf = ({ TimeZone }: Pick<Source, 'TimeZone'>) => (TimeZone ? todayIn(TimeZone) : day(0))
/** `EligibilityEnd` is the last day of service. */
export const isActive = (person: Source, date?: string) => !person.EligibilityEnd || person.EligibilityEnd >= (date ?? dayOf(person))
export const hasBegun = (person: Source, date = dayOf(person)) => (person.EligibilityStart ?? '') <= date

/** What follows from other records, or from the day. It is worked out at each reading, and so is never out of date. */
const derived = {
  EmployeeIDLong: ({ EmployeeID }) => opaqueID('member', EmployeeID),
  EncryptedEmployeeID: ({ EmployeeID }) => opaqueID('link', EmployeeID),
  DeviceUserToken: ({ EmployeeID }) => opaqueID('device', EmployeeID),
  FullName: ({ FirstName, LastName }) => `${FirstName} ${LastName}`.trim(),
  IsActive: (person) => isActive(person),
  EligibleAndActive: (person) => isActive(person) && hasBegun(person),
  EmployerName: (person) => employerOf(person).Organization,
  EmployerStatus: ({ EmployerID }) => statusOf(EmployerID).CurrentStatus?.Status,
  PartnerID: (person) => employerOf(person).PartnerID,
  PartnerName: (person) => partners.current.find((each) => each.PartnerID === employerOf(person).PartnerID)?.Name,
  FeatureSet: groupOf,
  AllowBenefit: (person) => !!groupOf(person)?.AllowBenefit,
  AllowDevices: (person) => !!groupOf(person)?.AllowDevices,
  CanSyncDeviceData: (person) => !!groupOf(person)?.AllowDevices,
  CurrentUserAllowHomeGyms: (person) => Number(planByID(groupOf(person)?.PlanID)?.AllowHomeGyms) === 1,
  HasFulfillmentChoices: (person) => !!groupOf(person)?.AllowBenefit && hasChoices(person),
  IsMallClosed: (person) => !isActive(person) && !hasMallAfterwards(person),
  IsDepositClosed: (person) => !isActive(person) && !hasDepositAfterwards(person),
} satisfies { [Name in keyof Individual]?: (person: Source) => Individual[Name] }

/** What the server keeps of a person. */
export interface StoredPerson extends Omit<Individual, keyof typeof derived | keyof Ids | 'SpoofedByAdmin'>, Ids {
  FirstName: string
  LastName: string
  UniqueID: string
  UniqueCompanyID: string
  Tags: readonly string[]
  Phone?: string
  /** The moment of the first sign-in; empty until then. */
  FirstSignIn: string
  /** Of their latest call. */
  TimeZone?: string
  /** The EmployeeID of whose dependent the person is. */
  DependentOfID?: number
  /** Each is the time after a service, with the first day of that. */
  Absences?: { Start: string; LastDay: string; Return: string }[]
  /** The day on which the present `EligibilityEnd` was entered. */
  EndEntered?: string
  /** The day on which the present user group was entered, and the first on which it holds: empty if there was none before. */
  GroupEntered?: string
  GroupSince?: string
  /** The day on which a mail to the address came back. */
  BounceDetected?: string
}

export type Person = StoredPerson & { readonly [Name in keyof typeof derived]: ReturnType<(typeof derived)[Name]> }

/** The headings under which an audience lists a person, such as departments. They are not the user group. */
export const audienceGroupsOf = ({ Tags }: Pick<StoredPerson, 'Tags'>) => (Tags.length ? Tags : ['Others'])

/** Without a `FeatureSetID` the person joins the organisation's first active group. */
export type PersonDraft = Pick<StoredPerson, 'EmployeeID' | 'EmployerID' | 'Email' | 'FirstName' | 'LastName'> & Partial<StoredPerson>

/** A person's own and enumerable, so that a copy and a reply hold them too. Writing to one throws. */
const getters = Object.entries(derived).map(([name, read]): [string, PropertyDescriptor] => [
  name,
  {
    enumerable: true,
    get(this: Source) {
      return read(this)
    },
  },
])

export function newPerson(draft: PersonDraft) {
  const person: StoredPerson = {
    EmailAliasList: '',
    UniqueID: '',
    UniqueCompanyID: '',
    Tags: [],
    GenderID: null,
    BirthDate: null,
    Alias: '',
    ProfileImage: '',
    IsRegistered: true,
    IsRegistrationConfirmed: true,
    NeedsConfirmation: false,
    PromptForTOSAgreement: false,
    minversion_android: '7.0.0',
    minversion_ios: '7.0.0',
    IsKestrovaAdmin: false,
    EmployeePermissionList: [],
    EligibilityEnd: '',
    IsAppleHealthConnected: false,
    IsSamsungHealthConnected: false,
    GoogleID: '',
    CheckInMinimumSeconds: 1200,
    AllowDocUploadActivity: true,
    HasDirectDepositSettings: false,
    FirstSignIn: moment(-400),
    ...draft,
    EligibilityStart: draft.EligibilityStart ?? day(-400),
    FeatureSetID: draft.FeatureSetID ?? activeGroupsOf(organizationOf(draft.EmployerID)!)[0]!.FeatureSetID,
  }
  for (const [name, getter] of getters) Object.defineProperty(person, name, getter)
  return person as Person
}
