/*
 * Fixes the exact wording of discount lines, and the order, minimums and prices of price tables.
 */
import { expect, test } from 'vitest'
import { discountLine, priceTables } from './wording'

// The first object is merged into the discount and the second set beside it. A percentage of 0
// must fall through to the dollar amount.
test.each([
  [{ Percentage: 0.07 }, {}, 'A - 7% Off - Forever'],
  [{ Percentage: 0, Amount: 50 }, { EndDate: '2026-05-01' }, 'A - $50 Off - To 2026-05-01'],
  [{ Percentage: 0.155 }, { StartDate: '2026-01-01', EndDate: '2026-05-01' }, 'A - 15.5% Off - From 2026-01-01 To 2026-05-01'],
])('the discount %j over %j', (amount, period, line) => {
  expect(discountLine({ BillingDiscount: { Name: 'A', ...amount }, ...period })).toBe(line)
})

test('a price table has a row for each product mix, in order, with its minimum and prices', () => {
  // "active seats" matches the header `Seat`, while the "events" range matches none, so mix 3 gets
  // no row.
  const own = { BillableObjectType: 'active seats', BillingPlanID: 1 }
  const [table] = priceTables({
    BillingPlanID: 1,
    BillableObjectHeaders: { Seat: ['Few', 'Many'] },
    BillingPlanRanges: [
      { ...own, BillingTypeID: 10, Header: 'Few', MinimumFee: 5, FixedFee: 1200 },
      { ...own, BillingTypeID: 10, Header: 'Many', MinimumFee: 0, PEPXActive: 2, PEPXActiveTimespan: 'month', BillingPlanID: 2 },
      { ...own, BillingTypeID: 9, Header: 'Many', MinimumFee: 7, PEPXEligible: 1.5 },
      { ...own, BillingTypeID: 9, Header: 'Many', MinimumFee: 8.5, PEPXEligible: 9 },
      { ...own, BillingTypeID: 3, Header: 'Few', BillableObjectType: 'events' },
    ],
  })
  // An asterisk marks a price from another plan, here plan 2. Mix 9 takes its minimum from its
  // second range, 8.5, but its price from the first "Many" range, 1.5. Mix 10 has 0 in its second
  // range and falls back to 5.
  expect(
    table!.rows.map(({ mix, minimum, cells }) => [mix, minimum, ...cells.map((cell) => cell.price + (cell.isInherited ? '*' : ''))]),
  ).toEqual([
    ['9', '$8.5', '', '$1.50'],
    ['10', '$5', '$1,200.00 flat', '$2.00/active month*'],
  ])
})
