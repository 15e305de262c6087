/*
 * Runs lists of changes through `increment`, starting from one loaded split, and compares the
 * shares that `defaultSharesOf` reads from the result. The cases start from the same `loaded`, so
 * they stay independent only while a change gives a new split and leaves the old one alone.
 */
import { expect, test } from 'vitest'
import type { CustomerFulfillmentPref } from '#contract/Fulfillment'
import type { Change } from '../RewardSettings/split'
import { defaultSharesOf, increment, setupDefaults } from './defaults'

/**
 * The cast allows a partial record. `FulfillmentTypeID` and the disbursement's `Type` stay
 * undefined here, which these cases do not depend on.
 */
const fulfillment = (CustomerFulfillmentPrefID: number, shares: Record<number, number>, IsCharityType = false) =>
  ({
    CustomerFulfillmentPrefID,
    FulfillmentType: { IsCharityType },
    DefaultEmployeePaymentPrefs: Object.entries(shares).map(([id, DistributionPercentage]) => ({
      DisbursementTypeID: Number(id),
      DisbursementType: {},
      DistributionPercentage,
    })),
  }) as CustomerFulfillmentPref

/** Two payrolls of one format, and the charities. */
const loaded = setupDefaults([fulfillment(1, { 3: 60 }), fulfillment(2, { 3: 40 }), fulfillment(3, { 11: 0, 12: 0 }, true)])
const typed = (value: number): Change => ({ kind: 'typed', type: 2, entry: 3, value })
const charities = (checked: boolean): Change => ({ kind: 'tickType', type: 3, checked })

// A row holds its name, the changes in order, and the shares as `fulfilment/disbursement type
// percentage`. With 150 typed for fulfilment 2, it is held at 100, and fulfilment 1 drops out of
// the list.
test.each<[string, Change[], string[]]>([
  ['plus changes one of two payrolls', [{ kind: 'plus', type: 2, entry: 3 }], ['1/3 55', '2/3 45']],
  ['a typed 0 is 0', [typed(0)], ['1/3 100', '2/3 0']],
  ['150 is 100', [typed(150)], ['2/3 100']],
  ['an empty field is 1', [typed(NaN)], ['1/3 99', '2/3 1']],
  ['charities that nobody ticked get nothing', [charities(true)], ['1/3 60', '2/3 40']],
  [
    'their box stays while one has a share',
    [charities(true), { kind: 'tickCharity', type: 3, entry: 12, checked: true }, charities(false)],
    ['1/3 40', '2/3 40', '3/12 20'],
  ],
])('%s', (_, changes, after) => {
  const shares = defaultSharesOf(changes.reduce(increment, loaded))
  expect(shares.map((each) => `${each.CustomerFulfillmentPrefID}/${each.DisbursementTypeID} ${each.DistributionPercentage}`)).toEqual(after)
})
