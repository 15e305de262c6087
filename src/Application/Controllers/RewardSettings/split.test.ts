/*
 * Tests the arithmetic of a reward split through its public functions. Splits are built from short
 * maps of entry id to percentage, put through a list of changes and turned back into such maps. A
 * table covers the single rules, a long pseudo-random run checks that the sum holds, and the last
 * test covers what is sent for saving.
 */
import { expect, test } from 'vitest'
import { changed, counted, entriesOf, listToSave, splitOf, type Change, type Split } from './split'

/** An entry's id is its type's and one more digit. Type 2 holds the charities; 9 is no longer offered. */
const typeOf = (id: number) => Math.floor(id / 10)
const record = (id: number) => ({ FulfillmentTypeID: typeOf(id), DisbursementTypeID: id, Type: '', FriendlyName: '' })
type Shares = Record<number, number>

const savedOf = (shares: Shares) =>
  Object.entries(shares).map(([id, DistributionPercentage]) => ({ ...record(Number(id)), DistributionPercentage }))
/**
 * The types are listed from 80 down to 10, yet the split visits them in ascending order, since
 * whole-number keys sort themselves. Type 2 gets its entries from charities, not from its own
 * record.
 */
const load = (shares: Shares) =>
  splitOf(
    {
      fulfillPrefs: [80, 70, 60, 50, 40, 30, 20, 10].map(record),
      charities: [21, 22, 23].map(record),
      empPayPrefs: savedOf(shares),
      ActivityTypeIDsNotSet: [],
    },
    2,
  )
/**
 * Leaves out entries that are not ticked, so a missing id in an expected map means unticked, while
 * 0 means ticked without a share.
 */
const sharesIn = (split: Split) => Object.fromEntries(counted(split).map((each) => [each.DisbursementTypeID, each.DistributionPercentage]))

const tick = (type: number, checked = true): Change => ({ kind: 'tickType', type, checked })
const donate = (entry: number, checked = true): Change => ({ kind: 'tickCharity', type: 2, entry, checked })
const plus = (entry: number): Change => ({ kind: 'plus', type: typeOf(entry), entry })
const minus = (entry: number): Change => ({ kind: 'minus', type: typeOf(entry), entry })
const typed = (entry: number, value: number): Change => ({ kind: 'typed', type: typeOf(entry), entry, value })
const four = { 10: 40, 30: 10, 40: 10, 50: 40 }

// Each row starts from saved shares and applies its changes in turn. In the row named seven,
// typing 99 brings the other six to 1 and leaves 5 too many. The first round of spread makes entry
// 10 98; each of the nine that follow moves 1 from it to entry 70, ending at 89 and 10. The sum is
// then 104, and the last 4 come off entry 10, which gives 85.
test.each<[string, Shares, Change[], Shares]>([
  ['a tick takes 20', { 10: 100 }, [tick(3)], { 10: 80, 30: 20 }],
  ['steps move 5', { 10: 100 }, [tick(3), plus(30), minus(10)], { 10: 70, 30: 30 }],
  ['plus at 90', { 10: 90, 30: 10 }, [plus(10)], { 10: 95, 30: 5 }],
  ['plus above 90 takes all', { 10: 93, 21: 3, 30: 4 }, [plus(10)], { 10: 100 }],
  ['minus below 10 unticks the type', { 10: 50, 30: 42, 40: 8 }, [minus(40)], { 10: 58, 30: 42 }],
  ['or the charity alone', { 10: 50, 21: 42, 22: 8 }, [minus(22)], { 10: 58, 21: 42 }],
  ['the others stop at 1', four, [typed(10, 99)], { 10: 97, 30: 1, 40: 1, 50: 1 }],
  ['an empty field is 1', four, [typed(50, NaN)], { 10: 79, 30: 10, 40: 10, 50: 1 }],
  ['and so is 150', four, [typed(10, 150)], { 10: 1, 30: 49, 40: 10, 50: 40 }],
  ['a lone entry keeps all', { 10: 100 }, [typed(10, 40)], { 10: 100 }],
  ['the charities alone change nothing', { 10: 100 }, [tick(2)], { 10: 100 }],
  ['one of them takes 20', { 10: 50, 30: 50 }, [tick(2), donate(22)], { 10: 30, 22: 20, 30: 50 }],
  ['or all, when alone', {}, [tick(2), donate(22)], { 22: 100 }],
  ['their type takes their ticks along', { 21: 30, 22: 20, 30: 25, 40: 25 }, [tick(2, false), tick(2)], { 30: 75, 40: 25 }],
  ['the last tick goes', { 10: 100 }, [tick(1, false)], {}],
  ['three', { 10: 1, 30: 1, 40: 98 }, [typed(10, 99)], { 10: 98, 30: 1, 40: 1 }],
  ['five', { 10: 1, 30: 1, 40: 1, 50: 1, 60: 96 }, [typed(10, 99)], { 10: 96, 30: 1, 40: 1, 50: 1, 60: 1 }],
  ['seven', { 10: 1, 30: 1, 40: 1, 50: 1, 60: 1, 70: 1, 80: 94 }, [typed(10, 99)], { 10: 85, 30: 1, 40: 1, 50: 1, 60: 1, 70: 10, 80: 1 }],
  ['two entries of one type', { 40: 50, 41: 50 }, [typed(40, 30)], { 40: 30, 41: 70 }],
  ['one of which takes all', { 10: 20, 40: 40, 41: 40 }, [typed(41, 100)], { 40: 0, 41: 100 }],
])('%s', (_, shares, changes, after) => expect(sharesIn(changes.reduce(changed, load(shares)))).toEqual(after))

test('whatever the member does, whole shares sum to 100', () => {
  // A fixed seed makes every run take the same turns, so a failure can be repeated. The products
  // stay below 2 to the 53rd and are therefore exact.
  let seed = 1
  const oneOf = <T>(list: T[]) => list[(seed = (seed * 48271) % 2147483647) % list.length]!
  // Entry 90 has no place in the split, so the counted shares start at 70; the first change brings
  // them to 100.
  let split = load({ 10: 10, 40: 20, 41: 20, 42: 20, 90: 30 })
  for (let turn = 0; turn < 10_000; turn++) {
    const type = oneOf([1, 2, 3, 4, 5, 6, 7, 8])
    const { checked, isCharity } = split[type]!
    const { DisbursementTypeID: id, checked: isGiven } = oneOf(entriesOf(split[type]!))
    const edits = [plus(id), minus(id), typed(id, oneOf([0, 1, 12.5, 50, 94, 97, 98, 99, 99, 100]))]
    // A type or charity that is not ticked can only be ticked. Otherwise the three edits stand in
    // the list twice, so unticking comes up once in seven and several types tend to stay ticked.
    split = changed(split, !checked ? tick(type) : isCharity && !isGiven ? donate(id) : oneOf([...edits, ...edits, tick(type, false)]))
    const shares = Object.values(sharesIn(split))
    const isSound = shares.every((each) => Number.isInteger(each) && each >= 0) && shares.reduce((sum, each) => sum + each, 0) === 100
    // No shares at all is a valid end, reached when nothing is ticked or when the charities are
    // ticked and none is chosen.
    if (shares.length && !isSound) expect.unreachable(`Turn ${turn} ends at ${shares.join(', ')}`)
  }
})

test('a choice that is no longer offered stays until the split is changed', () => {
  const shares = { 10: 50, 30: 30, 90: 20 }
  const loaded = load(shares)
  const percents = (split: Split) => listToSave(split, loaded, savedOf(shares)).map((each) => each.DistributionPercentage)
  expect(percents(loaded)).toEqual([50, 30, 20])
  // Plus raises entry 30 from 30 to 35. The visible shares then make 85, and entry 10 takes the
  // missing 15; the 20 of entry 90 is gone.
  expect(percents(changed(loaded, plus(30)))).toEqual([65, 35])
  const ended = load({ 90: 100 })
  const savedAfter = (split: Split) => listToSave(split, ended, savedOf({ 90: 100 }))
  // Both splits have no counted entries, so they look alike. The ticked charity type tells them
  // apart: the untouched one sends back entry 90, the other an empty list.
  expect([savedAfter(ended), savedAfter(changed(ended, tick(2)))]).toMatchObject([[{ DisbursementTypeID: 90 }], []])
})
