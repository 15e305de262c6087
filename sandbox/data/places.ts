import type { ActivityWhitelist } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import type { ActivityGroup } from '#contract/Pickers'
import type { AppQRCode, PlaceCategory, WhitelistRecord } from '#contract/Whitelist'
import { records } from '../tables/records'
import { moment } from '../tools/dates'

export interface StoredPlace extends WhitelistRecord {
  /** What members read before they check in here. */
  interruptnote?: string
  blockattendance?: boolean
}

const chains = [
  'Riverside Gym',
  'Northside Climbing',
  'Harbor Pool',
  'Old Town Yoga',
  'Ironwood Fitness',
  'Still Water Yoga',
  'Blue Lane Aquatics',
  'Summit Athletic Club',
  'Sprout Kitchen',
  'Spoke and Chain',
]

/** What places have in common that go by one name. */
export const activityGroups = records('ActivityGroupID', (): ActivityGroup[] =>
  chains.map((Title, index) => ({ ActivityGroupID: index + 1, Title })),
)

export const placeCategories = ['Gym', 'Climbing', 'Pool', 'Yoga', 'Spa'].map((Category, index): PlaceCategory => ({
  CategoryID: index + 1,
  Category,
}))

/** Not yet on the map, and limited by nothing. */
export const blankPlace = (): Omit<StoredPlace, 'ActivityWhitelistID' | 'Latitude' | 'Longitude'> => ({
  Title: '',
  Address: '',
  City: '',
  State: '',
  ZipCode: '',
  Country: '',
  TextBoundingBox: '',
  Url: '',
  ActivityGroupID: null,
  PrimaryCategory: null,
  SecondaryCategories: [],
  GoogleID: '',
  YelpID: '',
  Active: true,
  IgnoreGreylist: false,
  EmployeeID: null,
  EmployerID: null,
  PartnerID: null,
  ActivityTypeID: null,
  DateFrom: null,
  DateTo: null,
  StartTime: null,
  EndTime: null,
  DaysOfWeek: '',
  DateAdded: moment(0),
  DateReviewed: null,
  WorkedByEmployeeID: null,
  WhitelistProblems: '',
})

/** A place in Portland that is open for check-ins, unless it says otherwise. */
export const samplePlace = (place: ActivityWhitelist & Partial<StoredPlace> & { Title: string; Address: string }): StoredPlace => ({
  ...blankPlace(),
  City: 'Portland',
  State: 'OR',
  ZipCode: '97201',
  Country: 'US',
  ActivityGroupID: chains.findIndex((chain) => place.Title.startsWith(chain)) + 1 || null,
  PrimaryCategory: placeCategories.find(({ Category }) => place.Title.includes(Category)) ?? null,
  DateAdded: moment(-800),
  DateReviewed: moment(-120),
  WorkedByEmployeeID: 103,
  ...place,
})

/** The gyms near the sample organisations. The discounts and the gym rates put their facilities here too, from 100 on. */
// prettier-ignore
export const places = records('ActivityWhitelistID', () => [
  { ActivityWhitelistID: 1, Title: 'Riverside Gym', Address: '20 SW Naito Pkwy', Latitude: 45.5231, Longitude: -122.6702 },
  { ActivityWhitelistID: 2, Title: 'Northside Climbing', Address: '5200 N Albina Ave', Latitude: 45.5604, Longitude: -122.6745 },
  { ActivityWhitelistID: 3, Title: 'Harbor Pool', Address: '1750 S Harbor Way', Latitude: 45.5102, Longitude: -122.6741 },
  { ActivityWhitelistID: 4, Title: 'Riverside Gym', Address: '400 River Street', Latitude: 45.5122, Longitude: -122.6587, Active: false },
  { ActivityWhitelistID: 11, Title: 'Old Town Yoga', Address: '88 NW Couch St', Latitude: 45.5239, Longitude: -122.6718, interruptnote: 'Only classes count at Old Town Yoga, not the open studio.' },
  { ActivityWhitelistID: 12, Title: 'Steel Bridge Spa', Address: '5 NW Glisan St', Latitude: 45.5262, Longitude: -122.6709, interruptnote: 'Spa visits are not part of your program.', blockattendance: true },
].map(samplePlace))

/** What members get to see of a place. */
export function shownPlace(place: StoredPlace): ActivityWhitelist {
  const { ActivityWhitelistID, Title, Address, City, State, ZipCode, Latitude, Longitude, TextBoundingBox } = place
  return { ActivityWhitelistID, Title, Address, City, State, ZipCode, Latitude, Longitude, ...(TextBoundingBox && { TextBoundingBox }) }
}

/** What an activity keeps of the place where it happened. */
export const atPlace = (place: StoredPlace) => ({ ActivityWhitelist: shownPlace(place), ActivityWhitelistID: place.ActivityWhitelistID })

/** It is active, for this activity, and not reserved for others. */
export const serves = (place: StoredPlace, member: Individual, typeID: number) =>
  place.Active &&
  (place.ActivityTypeID ?? typeID) === typeID &&
  (['EmployeeID', 'EmployerID', 'PartnerID'] as const).every((holder) => !place[holder] || place[holder] === member[holder])

/** The titles of the places where a visit that a member reports counts without a review. */
export const knownPlaces = (member: Individual, typeID: number) => [
  ...new Set(places.current.filter((each) => serves(each, member, typeID) && !each.interruptnote).map(({ Title }) => Title)),
]

const gymVisit = 1

/** The codes on the walls of the first three places, and a live one on a screen in the third. */
export const qrCodes = records('AppQRCodeID', () =>
  ['KV-RIVERSIDE', 'KV-NORTHSIDE', 'KV-HARBOR', 'KV-FRONT-DESK'].map((Code, index): AppQRCode => ({
    AppQRCodeID: index + 1,
    Code,
    ActivityTypeID: gymVisit,
    ActivityWhitelistID: Math.min(index + 1, 3),
    Count: null,
    BaseUnitID: null,
    IsActive: true,
    StartDate: null,
    EndDate: null,
    ForceZeroMinimumSeconds: false,
    ValidForSeconds: index < 3 ? 0 : 60,
  })),
)

export const qrCodeOf = (text: string) => qrCodes.current.find(({ Code }) => Code === text)
