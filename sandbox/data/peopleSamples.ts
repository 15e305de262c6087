/*
 * Makes the drafts of the sample people: hand-written accounts, twenty colleagues, and the drivers
 * of the large organisation. Tags, company, gender and birth date are worked out from a person's
 * number and first name, with no randomness, so the same person looks alike on every start.
 * `sampleRegulars` builds new drafts at each call, while `sampleDrivers` is built once when the
 * module loads. Both are lists of plain drafts that `people.ts` turns into persons.
 */
import { day } from '../tools/dates'
import { largeOrganization, organizationWithoutEscrow } from './organizations'
import { orgAdmin, staff } from './permissions'
import type { PersonDraft, StoredPerson } from './person'

/**
 * The last element overrides whatever `draftOf` works out, Tags included.
 */
type Account = [id: number, email: string, first: string, last: string, employer: number, more?: Partial<StoredPerson>]

/** Three kinds of people who work with the system, and one account for each road in. An area adds its own with `addSamples`. */
const accounts = (): Account[] => [
  [101, 'member@example.com', 'Maya', 'Lindqvist', 1, { Alias: 'Maya L.', UniqueID: 'BW-1001' }],
  [102, 'admin@example.com', 'Andre', 'Okafor', 1, { UniqueID: 'BW-1002', EmployeePermissionList: orgAdmin }],
  [103, 'staff@example.com', 'Sofia', 'Brandt', 4, { IsKestrovaAdmin: true, EmployeePermissionList: staff }],
  [104, 'partner@example.com', 'Peter', 'Novak', 1, { EmployeePermissionList: [...orgAdmin, 'partner-admin'] }],

  [105, 'new@example.com', 'Nora', 'Field', 1, { IsRegistered: false, PromptForTOSAgreement: true }],
  [106, 'details@example.com', 'Dana', '', 1],
  [107, 'questions@example.com', 'Quentin', 'Hale', 1, { BirthDate: '1984-06-12' }],
  [108, 'expired@example.com', 'Edda', 'Moreau', 1],
  [109, 'ssoterms@harbortransit.test', 'Tilda', 'Boyd', 2, { PromptForTOSAgreement: true }],
  [110, 'sso@harbortransit.test', 'Hugo', 'Marsh', 2],
  [111, 'ssodetails@harbortransit.test', 'Iris', '', 2, { UniqueID: 'HT-8' }],
  [112, 'activate@larkspur.test', 'Lena', 'Ortiz', 3, { IsRegistered: false }],
  [113, 'clinic@larkspur.test', 'Louis', 'Park', 3],
  [114, 'confirm@example.com', 'Cora', 'Weiss', 1, { NeedsConfirmation: true, IsRegistrationConfirmed: false }],
  [115, 'terms@example.com', 'Theo', 'Adler', 1, { PromptForTOSAgreement: true }],
  [116, 'inactive@example.com', 'Ines', 'Duarte', 1, { EligibilityEnd: day(-30) }],
  [117, 'closed@juniper.test', 'June', 'Abbott', 5, { EmployeePermissionList: orgAdmin }],
  [118, 'upgrade@example.com', 'Uma', 'Reyes', 1, { minversion_android: '99.0.0', minversion_ios: '99.0.0' }],
  // Known by their numbers alone.
  [119, '', 'Otto', 'Lang', 1, { UniqueID: 'BW-1003' }],
  [120, '', 'Hana', 'Cole', 2, { UniqueID: 'HT-9' }],
  [121, 'years@example.com', 'Yara', 'Stone', 1, { EligibilityStart: day(-2000) }],
  [122, 'crowd@example.com', 'Cleo', 'Banks', 1],
  [
    123,
    'points@example.com',
    'Paula',
    'Iversen',
    4,
    {
      FeatureSetID: 8,
      EligibilityStart: `${parseInt(day(0)) - 2}-03-15`,
      HasDirectDepositSettings: true,
    },
  ],
  [124, 'fresh@example.com', 'Finn', 'Archer', 4, { EligibilityStart: day(-3) }],
  [125, 'devices@example.com', 'Devi', 'Marlow', 1],
  [126, 'large@example.com', 'Lars', 'Greer', largeOrganization, { EmployeePermissionList: orgAdmin }],
  [127, 'health@example.com', 'Helen', 'Sato', 1, { FeatureSetID: 9 }],
  [128, 'bank@example.com', 'Bea', 'Kowalski', 4, { HasDirectDepositSettings: true }],
  [129, 'setup@example.com', 'Seth', 'Amari', 4],
  [130, 'noescrow@example.com', 'Noor', 'Ellis', organizationWithoutEscrow, { HasDirectDepositSettings: true }],
  [131, 'several@example.com', 'Sven', 'Rivera', 4, { HasDirectDepositSettings: true }],
  [132, 'shopper@example.com', 'Shay', 'Porter', 1, { HasDirectDepositSettings: true }],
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

/**
 * Three departments and four workplaces have no common factor, so people with consecutive numbers
 * go through all twelve pairs before one repeats.
 */
const departments = ['Offices', 'Production', 'Retail']
const workplaces = ['Bakery', 'Head Office', 'Night Shift', 'Warehouse']
/** Too few for a report to say anything about them. */
const safetyWardens = [201, 202, 203]
/**
 * Starts again at the end of the list: turn 101 among three items takes index 2. The list mustn't
 * be empty, nor the turn negative.
 */
const inTurn = <Item>(items: Item[], turn: number) => items[turn % items.length]!

/**
 * First names that get GenderID 2. A name in neither list gets 1, so a new sample name may have to
 * be added here.
 */
const men =
  'Andre Ben Bo David Dev Eli Femi Finn Gus Henrik Hugo Ivan Jonas Lars Louis Marco Max Otto Owen Peter Quentin Samir Seth Sven Theo Viktor'
/**
 * These get GenderID 3, but only if the name isn't in `men`, which is looked at first.
 */
const neither = 'Devi Kai Kiran Shay'
/**
 * Splits the list to compare whole names; a plain text search would find 'Dev' within 'Devi'.
 */
const isAmong = (names: string, name: string) => names.split(' ').includes(name)

/** Spreads sample people over companies and ages. */
const particulars = (turn: number, name: string) => ({
  UniqueCompanyID: turn % 4 ? 'HQ' : 'WEST',
  GenderID: isAmong(men, name) ? 2 : isAmong(neither, name) ? 3 : 1,
  BirthDate: `${1962 + ((turn * 7) % 41)}-0${1 + (turn % 9)}-${10 + (turn % 19)}`,
})

/**
 * Account 101 becomes Retail and Head Office, company HQ, born 1972-03-16. The birth dates are
 * always valid: months run from 01 to 09, which is why a fixed 0 stands before them, and days from
 * 10 to 28.
 */
function draftOf([EmployeeID, Email, FirstName, LastName, EmployerID, more]: Account): PersonDraft {
  // Accounts of the large organisation get a depot, as its drivers do, and not one of the
  // departments.
  const department = EmployerID === largeOrganization ? 'Depot 07' : inTurn(departments, EmployeeID)
  // An account with an end of eligibility, such as 116, is tagged as Alumni too.
  const Tags = [department, inTurn(workplaces, EmployeeID), ...(more?.EligibilityEnd ? ['Alumni'] : [])]
  if (safetyWardens.includes(EmployeeID)) Tags.push('Safety Wardens')
  // `more` comes last so that an account's own facts win, as the birth date of 107 does. Without
  // it the spread adds nothing.
  return { EmployeeID, Email, FirstName, LastName, EmployerID, Tags, ...particulars(EmployeeID, FirstName), ...more }
}

/**
 * Colleagues are numbered from 201, and `people.ts` tells them from the accounts by an EmployeeID
 * above 200, so a new account has to stay at 200 or below.
 */
export const sampleRegulars = () =>
  [
    ...accounts(),
    ...colleagues.map((name, index): Account => {
      // Each name must be exactly two words, which the cast asserts but nothing checks.
      const [first, last] = name.split(' ') as [string, string]
      return [201 + index, `${first}.${last}@example.com`.toLowerCase(), first, last, 1]
    }),
  ].map(draftOf)

/**
 * With 13 first and 11 last names, a pair comes back only after 143 drivers; the number added to
 * the last name tells those apart.
 */
const firstNames = ['Ana', 'Bo', 'Cleo', 'Dev', 'Eli', 'Fay', 'Gus', 'Hope', 'Ivan', 'Joy', 'Kai', 'Lia', 'Max']
const lastNames = ['Abara', 'Brook', 'Chen', 'Diaz', 'Evans', 'Frost', 'Gupta', 'Holm', 'Ito', 'Jung', 'Klein']

/** The other 4,999 of the large organisation, in 60 depots. */
export const sampleDrivers = Array.from({ length: 4999 }, (_, index): PersonDraft => {
  // The first driver is in Depot 42, and index 19 wraps round to Depot 01. The padding keeps the
  // names in numeric order when sorted as text.
  const depot = `Depot ${String(1 + ((index + 41) % 60)).padStart(2, '0')}`
  // Kept in a variable because `particulars` needs the same name to choose the GenderID.
  const FirstName = inTurn(firstNames, index)
  return {
    EmployeeID: 200_001 + index,
    EmployerID: largeOrganization,
    FirstName,
    LastName: `${inTurn(lastNames, index)} ${index + 1}`,
    Email: `driver${index + 1}@tallgrass.test`,
    UniqueID: `TG-${index + 1}`,
    EligibilityStart: day(-400),
    Tags: [depot, ...(index % 5 === 4 ? ['Night Shift'] : [])],
    ...particulars(index + 1, FirstName),
  }
})
