import type { CyberFilter } from './Audiences'
import type { CrudEndpoint } from './Crud'
import type { Discount, DiscountAffiliate, DiscountCategory } from './Discounts'
import { states } from './usStates'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

/** Where discounts hold: at a place of the whitelist, at the places of a group, in a circle, or in a region. */
export interface DiscountLocation {
  DiscountLocationID?: number
  /** Null for a set of the provider. The server goes by the list in which a set stands, since a new deal has no id yet. */
  DiscountID?: number | null
  ActivityWhitelistID?: number | null
  ActivityGroupID?: number | null
  DisplayAddress?: string | null
  Address?: string | null
  Lat?: number | null
  Lng?: number | null
  /** Metres. */
  Radius?: number | null
  City?: string | null
  State?: string | null
  Country?: string | null
}

export const usualSetRadius = 1000

/** The fields of each way to name a location. */
export const locationGroups = {
  whitelist: ['ActivityWhitelistID'],
  group: ['ActivityGroupID'],
  map: ['DisplayAddress', 'Lat'],
  region: ['City', 'State', 'Country'],
} as const

export type LocationGroup = keyof typeof locationGroups

export const filledGroups = (location: DiscountLocation) =>
  (Object.keys(locationGroups) as LocationGroup[]).filter((group) =>
    locationGroups[group].some((field) => String(location[field] ?? '').trim()),
  )

const countries = new Intl.DisplayNames('en', { type: 'region', fallback: 'none' })

/** Old codes have names, too, and so have those of unions and of no country at all. */
const isCountry = (code: string) =>
  /^[A-Z]{2}$/.test(code) &&
  !/^(EU|EZ|QO|UN|XA|XB|ZZ)$/.test(code) &&
  !!countries.of(code) &&
  new Intl.Locale(`und-${code}`).region === code

/** A region holds where its codes do, so that a name would hold nowhere. States outside of the US have codes of their own. */
export const isNoCountry = ({ Country }: DiscountLocation) => {
  const code = Country?.trim()
  return !!code && !isCountry(code.toUpperCase())
}
export const isNoState = ({ State, Country }: DiscountLocation) => {
  const code = State?.trim().toUpperCase()
  return !!code && !(/^(US)?$/i.test(Country?.trim() ?? '') ? states.has(code) : /^[A-Z\d]{1,3}$/.test(code))
}

/** A deal as staff keep it: empty instructions stay empty. */
export interface DiscountRecord extends Discount {
  DiscountID?: number
  /** Without any, it holds wherever its provider does. */
  DiscountLocations: DiscountLocation[]
  /** In a save: the changes to its audience. */
  CyberFilters?: CyberFilter[]
}

export interface DiscountAffiliateRecord extends Omit<DiscountAffiliate, 'ActivityWhitelists'> {
  DefaultInstructionsHTML?: string
  DiscountCategory: DiscountCategory | null
  /** Without any, it shows everywhere. */
  DiscountLocations: DiscountLocation[]
  Discounts: DiscountRecord[]
}

export const isNoUrl = (text?: string | null) => !!text && !/^https?:\/\/[^\s/?#]+\S*$/i.test(text)

/** A picture may also be one of the server's own. */
export const isNoPictureUrl = (text?: string | null) => isNoUrl(text) && !/^\/\w\S*$/.test(text!)

/** Why a provider can't be saved. */
export function complaintAboutAffiliate({ Name, DiscountCategory, AffiliateURL, Discounts, DiscountLocations }: DiscountAffiliateRecord) {
  if (!Name?.trim()) return 'The affiliate needs a name.'
  if (!DiscountCategory) return 'The affiliate needs a category.'
  if (Discounts.length > 1 && Discounts.some((deal) => !deal.Name?.trim())) return 'Where there are several discounts, each needs a name.'
  if (isNoUrl(AffiliateURL) || Discounts.some((deal) => isNoUrl(deal.DiscountURL) || isNoPictureUrl(deal.ImageURL)))
    return 'One of the addresses is no URL.'
  const locations = [...DiscountLocations, ...Discounts.flatMap((deal) => deal.DiscountLocations)]
  if (locations.some((each) => isNoState(each) || isNoCountry(each)))
    return 'A location names its state and its country by their codes, such as OR and US.'
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\DiscountAffiliates': CrudEndpoint<
      Pick<DiscountAffiliate, 'DiscountAffiliateID' | 'Name' | 'AffiliateURL'> & { Category: string; Deals: number }
    >
    'Workstation\\GetDiscountAffiliate': GetEndpoint<DiscountAffiliateRecord>
    /** Deals and sets that are not sent are deleted. */
    'Workstation\\SaveDiscountAffiliate': SaveEndpoint<DiscountAffiliateRecord>
  }
}
