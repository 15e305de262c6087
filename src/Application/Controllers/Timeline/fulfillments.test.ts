/*
 * Pins down what `blocksOf` makes of one fulfillment's metadata: which block appears, the order of
 * its lines, and which links are kept. Both tests feed invented metadata through one helper and
 * compare the result.
 */
import { expect, test } from 'vitest'
import type { MerchFulfillmentMeta, MerchOrder } from '#contract/MerchMall'
import { blocksOf } from './fulfillments'

/**
 * The slice drops the block with price and quantity, which comes first for every order, so the
 * tests see only what the fulfillment adds.
 */
const blocks = (...Meta: MerchFulfillmentMeta[]) =>
  blocksOf({
    MerchItem: {},
    EmployeeAddress: { FirstName: 'Ada', LastName: 'Winter', Street: '1 Elm St', City: 'Bend', State: 'OR', ZipCode: '97701' },
    APIStatusFull: { fulfillments: { Fulfillment: [{ fulfillment_date: '2026-03-01 17:05:00', metadata: { Meta } }] } },
  } as MerchOrder).slice(1)
const meta = (key: string, value = key, uri?: string) => ({ key, value, uri })

test('a code shows the keys that it has, in our order, and only links of the web', () => {
  const keys = ['PIN', 'eGift Number', 'Pin', 'VIRTUAL_CODE', 'pan'].map((key) => meta(key))
  const links = [meta('URL', 'https://value.test', 'https://uri.test'), meta('Redeem URL', 'javascript:alert(1)')]
  // The match is exact to the letter case: "pan" finds no "PAN" and yields no line.
  expect(blocks(meta('VIRTUAL_CODE_DETAILS'), ...keys, ...links)).toEqual([
    {
      lines: [
        ['Date Issued:', 'Mar 1, 2026 5:05 PM'],
        ['Code:', 'VIRTUAL_CODE'],
        ['Code:', 'eGift Number'],
        ['Pin:', 'Pin'],
        ['Pin:', 'PIN'],
      ],
      links: ['https://uri.test'],
    },
  ])
  // The same keys without VIRTUAL_CODE_DETAILS give no block.
  expect(blocks(...keys)).toEqual([])
})

test('a shipment keeps its line for the carrier, and has none for a missing second street line', () => {
  expect(blocks(meta('TRACKING', '1Z'))[0]!.lines.slice(1)).toEqual([
    ['Carrier:', undefined],
    ['Tracking Number:', '1Z'],
    ['Shipping Address:', 'Ada Winter\n1 Elm St\nBend, OR 97701'],
  ])
})
