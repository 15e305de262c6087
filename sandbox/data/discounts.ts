import type { Discount, DiscountAffiliate, DiscountCategory } from '#contract/Discounts'
import { activityImageUrl } from '../server/content'
import { posterUrl } from '../pages/poster'
import { remembered } from '../server/state'
import { cities, facilityIn } from './towns'

export interface StoredAffiliate extends Omit<DiscountAffiliate, 'ActivityWhitelists'> {
  /** Its facilities among the places; one without any sells online. */
  ActivityWhitelistIDs: number[]
  DiscountCategoryID: number
  /** The collections that list it, such as "featured". */
  collections: string[]
}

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

export const discountAffiliates = remembered(() =>
  samples.map(([Name, DiscountCategoryID, symbol, about, places, Discounts], index): StoredAffiliate => ({
    DiscountAffiliateID: index + 1,
    Name,
    DiscountCategoryID,
    collections: index % 3 ? [] : ['featured'],
    ImageURL: posterUrl(symbol, (95 + index * 67) % 360),
    AffiliateURL: `https://${Name.split(' ')[0]!.toLowerCase()}.example`,
    AffiliateDescriptionHTML: `<p>${about}</p>`,
    ActivityWhitelistIDs: places.map((city, branch) =>
      facilityIn(
        cities.find(({ name }) => name === city)!,
        100 + index * 10 + branch,
        `${Name} ${city}`,
      ),
    ),
    Discounts,
  })),
)
