/*
 * Defines the fixed list of billing plans and finds one by its ID. A plan's ranges are computed
 * from a single price per employee, once for each of two billing types, and a shared challenge
 * price is added.
 */
import type { BillingPlan, BillingPlanRange } from '#contract/Billing'

const standard = 9
export const defaultBillingPlanID = standard

/**
 * The same constants name the column headers and the ranges, so a range's Header matches its
 * column exactly.
 */
const [small, medium, large] = ['1 - 99', '100 - 499', '500+'] as const
const BillableObjectHeaders = { Employee: [small, medium, large], Challenge: ['Each'] }

/**
 * At a price of 2.5 with type 1, the small range has a fixed fee of 250, the medium one 2.5 per
 * eligible employee and the large one 5 a month per active one.
 */
function employeeRanges(BillingPlanID: number, BillingTypeID: number, price: number): BillingPlanRange[] {
  const common = { BillingPlanID, BillingTypeID, BillableObjectType: 'employees' }
  return [
    { ...common, Header: small, MinimumFee: 100, FixedFee: price * 100 },
    { ...common, Header: medium, MinimumFee: BillingTypeID === 1 ? 0 : 250, PEPXEligible: price },
    { ...common, Header: large, PEPXActive: price * 2, PEPXActiveTimespan: 'month' },
  ]
}

/** Every plan takes the standard one's price for a challenge. */
const plan = (BillingPlanID: number, Description: string, price: number, more?: Partial<BillingPlan>): BillingPlan => ({
  BillingPlanID,
  Description,
  InvoiceDuration: 'month',
  BillableObjectHeaders,
  BillingPlanRanges: [
    ...employeeRanges(BillingPlanID, 1, price),
    ...employeeRanges(BillingPlanID, 2, price + 1.25),
    { BillingPlanID: standard, BillingTypeID: 1, BillableObjectType: 'challenges', Header: 'Each', MinimumFee: 0, FixedFee: 1200 },
  ],
  ...more,
})

export const billingPlans = [
  plan(3, 'Pilot', 1, { IsArchived: true }),
  plan(5, 'Founding Customers', 1.5, { IsGrandfathered: true }),
  plan(standard, 'Standard', 2.5),
  plan(12, 'Quarterly', 2.25, { InvoiceDuration: 'quarter' }),
]

/**
 * A null, missing or unknown ID gives undefined.
 */
export const billingPlanOf = (id?: number | null) => billingPlans.find((each) => each.BillingPlanID === id)
