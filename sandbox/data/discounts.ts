import type { DiscountAffiliateRecord, DiscountLocation } from '#contract/DiscountEditing'
import type { Discount, DiscountCategory } from '#contract/Discounts'
import { activityImageUrl } from '../server/content'
import { posterUrl } from '../pages/poster'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { activityGroups } from './places'
import { cities, facilityIn } from './towns'

export interface StoredAffiliate extends Omit<DiscountAffiliateRecord, 'DiscountCategory'> {
  DiscountCategoryID: number
  /** The collections that list it, such as "featured". */
  collections: string[]
}

/** Its own and those of its deals. */
export const setsOf = (affiliate: Pick<StoredAffiliate, 'DiscountLocations' | 'Discounts'>) =>
  [affiliate, ...affiliate.Discounts].flatMap((each) => each.DiscountLocations)

const lastIDs = remembered(() => ({ deal: 0, set: 0 }))

/** Never one that was given before, or a new deal would inherit the audience of a removed one. */
export const nextID = (kind: 'deal' | 'set') => ++lastIDs.current[kind]

const category = (DiscountCategoryID: number, Name: string, ParentDiscountCategoryID?: number, symbol?: string): DiscountCategory => ({
  DiscountCategoryID,
  Name,
  ParentDiscountCategoryID,
  ImageURL: symbol ? activityImageUrl(symbol, '47780f') : null,
})

export const discountCategories = remembered(() => [
  category(1, 'Fitness', undefined, 'fitness_center'),
  category(2, 'Healthy Food', undefined, 'nutrition'),
  category(3, 'Gear'),
  category(4, 'Mind and Body'),
  category(5, 'Gyms', 1),
  category(6, 'Yoga Studios', 1),
  category(7, 'Swimming', 1),
  category(8, 'Bikes', 3),
  category(9, 'Shoes', 3),
  category(10, 'Travel'),
])

export const categoryByID = (id: number | null | undefined) => discountCategories.current.find((each) => each.DiscountCategoryID === id)

const deal = (Name: string, about: string, code: string, more: Partial<Discount> = {}): Discount => ({
  Name,
  DiscountDescriptionHTML: `<p>${about}</p>`,
  InstructionsHTML: `<p>Give the code <b>${code}</b> when you pay, and have your employee badge at hand.</p>`,
  ...more,
})

/** Those without a city sell online. */
const samples: [name: string, category: number, symbol: string, about: string, cities: string[], deals: Discount[]][] = [
  [
    'Ironwood Fitness',
    5,
    'fitness_center',
    'Roomy gyms with free weights, classes and a sauna, open from five to midnight.',
    ['Portland', 'Beaverton', 'Gresham', 'Vancouver', 'Seattle'],
    [
      deal('20% off a yearly membership', 'All locations and all classes, with no joining fee.', 'IRON20', {
        DiscountURL: 'https://ironwood.example/join',
        ImageURL: posterUrl('card_membership', 95),
      }),
      deal('Three sessions with a trainer for $49', 'For new members, within their first two months.', 'TRAIN3'),
      deal('Bring a friend on Fridays', 'One guest comes along for free.', 'FRIDAY'),
    ],
  ],
  [
    'Still Water Yoga',
    6,
    'self_improvement',
    'Small classes for every level, mats included.',
    ['Portland', 'Lake Oswego'],
    [deal('Ten classes for $90', 'Valid for six months.', 'STILL10', { DiscountURL: 'https://stillwater.example/passes' })],
  ],
  [
    'Blue Lane Aquatics',
    7,
    'pool',
    'Heated lanes, and lessons for adults.',
    ['Beaverton', 'Salem'],
    [deal('Half price before 7 am', 'On weekdays.', 'EARLY')],
  ],
  [
    'Green Crate',
    2,
    'nutrition',
    'Vegetables from farms nearby, delivered every week.',
    [],
    [deal('$15 off each of your first four boxes', 'Cancel at any time.', 'CRATE15')],
  ],
  [
    'Sprout Kitchen',
    2,
    'restaurant',
    'Bowls, soups and salads, made to order.',
    ['Portland', 'Vancouver', 'Seattle'],
    [deal('10% off lunch', 'From 11 am to 2 pm.', 'SPROUT')],
  ],
  [
    'Spoke and Chain',
    8,
    'pedal_bike',
    'Bikes for the way to work, and a workshop that mends them in a day.',
    ['Portland', 'Gresham'],
    [
      deal('A free spring tune-up', 'Brakes, gears and tires.', 'TUNE'),
      deal('15% off helmets and lights', 'On everything in stock.', 'BRIGHT15'),
    ],
  ],
  [
    'Stride Running Co.',
    9,
    'steps',
    'Running shoes, with a month to try them out.',
    [],
    [deal('25% off one pair a year', 'Shipping is free.', 'STRIDE25')],
  ],
  [
    'Quiet Hour Massage',
    4,
    'spa',
    'Sports and relaxation massage.',
    ['Lake Oswego', 'Salem'],
    [deal('$20 off an hour', 'By appointment.', 'QUIET')],
  ],
  ['Rainier Rock Club', 5, 'landscape', 'Bouldering and ropes under one roof. New deals are on their way.', ['Seattle'], []],
]

/** Most providers name each of their facilities. */
const otherSets: Record<string, DiscountLocation[]> = {
  'Ironwood Fitness': [{ ActivityGroupID: activityGroups.current.find(({ Title }) => Title === 'Ironwood Fitness')!.ActivityGroupID }],
  'Rainier Rock Club': [
    { ActivityWhitelistID: 180 },
    { DisplayAddress: 'Seattle, WA 98101', Address: 'Seattle, WA 98101', Lat: 47.603832, Lng: -122.330062, Radius: 12_000 },
    { City: 'Seattle', State: 'WA', Country: 'US' },
  ],
}

export const discountAffiliates = records('DiscountAffiliateID', () =>
  samples.map(([Name, DiscountCategoryID, symbol, about, towns, deals], index): StoredAffiliate => {
    const facilities = towns.map((city, branch) => ({
      ActivityWhitelistID: facilityIn(
        cities.find(({ name }) => name === city)!,
        100 + index * 10 + branch,
        `${Name} ${city}`,
      ),
    }))
    return {
      DiscountAffiliateID: index + 1,
      Name,
      DiscountCategoryID,
      collections: index % 3 ? [] : ['featured'],
      ImageURL: posterUrl(symbol, (95 + index * 67) % 360),
      AffiliateURL: `https://${Name.split(' ')[0]!.toLowerCase()}.example`,
      AffiliateDescriptionHTML: `<p>${about}</p>`,
      DefaultInstructionsHTML: `<p>Tell ${Name} that you come from Kestrova.</p>`,
      DiscountLocations: (otherSets[Name] ?? facilities).map((set) => ({ ...set, DiscountLocationID: nextID('set'), DiscountID: null })),
      Discounts: deals.map((each) => ({ ...each, DiscountID: nextID('deal'), DiscountLocations: [] })),
    }
  }),
)
