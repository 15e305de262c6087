/*
 * Saves changed versions of one sample provider and checks what the editor stores and where
 * members then see its deals. Every save starts from the record as it stands, so a test names just
 * the fields it changes.
 */
import { beforeEach, expect, test } from 'vitest'
import type { DiscountAffiliateRecord, DiscountLocation } from '#contract/DiscountEditing'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'

beforeEach(resetAll)

const towns = {
  Portland: { lat: 45.5202, lng: -122.6742 },
  Seattle: { lat: 47.6038, lng: -122.33 },
  Bend: { lat: 44.0582, lng: -121.3153 },
}
const ironwood = async () => (await ask('staff', 'Workstation\\GetDiscountAffiliate', { id: 1 })).payload!
const save = async (changes: Partial<DiscountAffiliateRecord>, who = 'staff') =>
  ask(who, 'Workstation\\SaveDiscountAffiliate', { record: { ...(await ironwood()), ...changes } })
const deal = (...DiscountLocations: DiscountLocation[]) => ({ Discounts: [{ Name: 'Sauna', DiscountLocations }] })

/**
 * Asks for the deals in two ways, through the searched directory and for the provider alone, and
 * expects both to agree. A provider missing from the directory counts as having no deals.
 */
async function dealsIn(town: keyof typeof towns) {
  const directory = await ask('member', 'Discounts\\GetDiscounts', { ...towns[town], searchText: 'Ironwood', collectionType: null })
  const alone = await ask('member', 'Discounts\\GetDiscountsForAffiliate', { ...towns[town], discountAffiliateID: 1 })
  const deals = directory.payload!.DiscountAffiliates[0]?.Discounts ?? []
  expect(alone.payload!.DiscountAffiliate.Discounts).toEqual(deals)
  return deals
}

// City ignores case, and the values within a set must all hold: Seattle in OR is nowhere. Without
// sets of its own the deal still misses Bend. The same point on the map reaches Bend with a Radius
// of 60,000 and no town without one.
test.each<[DiscountLocation[], string[]]>([
  [[], ['Portland', 'Seattle']],
  [[{ City: 'seattle' }], ['Seattle']],
  [[{ State: 'OR', Country: 'US' }], ['Portland', 'Bend']],
  [[{ City: 'Seattle', State: 'OR' }], []],
  [[{ ActivityWhitelistID: 1 }], ['Portland']],
  [[{ ActivityGroupID: 9 }], ['Portland', 'Seattle']],
  [[{ Lat: 43.2, Lng: -121.3 }], []],
  [[{ Lat: 43.2, Lng: -121.3, Radius: 60_000 }], ['Bend']],
])('a deal with the sets %j holds in %j', async (sets, expected) => {
  await save(deal(...sets))
  const found = []
  for (const town of ['Portland', 'Seattle', 'Bend'] as const) if ((await dealsIn(town)).length) found.push(town)
  expect(found).toEqual(expected)
})

test("a new deal keeps its own sets and empty instructions, and members read the provider's", async () => {
  const { Discounts, DiscountLocations, DefaultInstructionsHTML } = (await save(deal({ City: 'Portland', DiscountID: null }, {}))).payload!
  // The provider's list has its one set; the deal's set isn't added to it.
  expect(DiscountLocations).toHaveLength(1)
  expect(Discounts[0]!.DiscountLocations).toMatchObject([{ City: 'Portland', DiscountID: Discounts[0]!.DiscountID }])
  expect(Discounts[0]!.InstructionsHTML).toBeUndefined()
  expect(await dealsIn('Portland')).toEqual([{ Name: 'Sauna', InstructionsHTML: DefaultInstructionsHTML }])
})

test.each<[Partial<DiscountAffiliateRecord>, string?]>([
  [{}, 'admin'],
  [{ AffiliateURL: 'javascript:alert(1)' }],
  [{ Discounts: ['A', ' '].map((Name) => ({ Name, DiscountLocations: [] })) }],
  [deal({ ActivityWhitelistID: 999 })],
  [deal({ DisplayAddress: 'Somewhere' })],
  [deal({ State: 'Oregon' })],
  [deal({ Country: 'USA' })],
  [deal({ Country: 'UK' })],
  [deal({ Country: 'EU' })],
])('%j is refused', async (changes, who?: string) => {
  const before = await ironwood()
  // Name is changed in each case, so a save that stopped halfway would show in the comparison. An
  // absent who falls back to staff, so just the first case is refused for the person.
  expect((await save({ Name: 'Changed', ...changes }, who)).success).toBe(false)
  expect(await ironwood()).toEqual(before)
})
