/*
 * Turns billing figures into the text that is shown: amounts, percentages, discount lines and
 * price tables. The price tables group a plan's ranges by `BillingTypeID` and word each cell
 * through `priceOf`.
 */
import type { BillingPlan, BillingPlanRange, CustomerBillingDiscount } from '#contract/Billing'
import { groupBy } from '#app/Utility/lists'

export const inDollars = (amount?: number | null) => (amount ?? 0).toLocaleString('en-US', { style: 'currency', currency: 'USD' })

/** 0.07 is "7%". */
export const inPercent = (fraction?: number | null) => `${Number(((fraction ?? 0) * 100).toFixed(6))}%`

/**
 * A percentage wins over an amount. The amount is written as it stands, so 50 gives "$50", where
 * `inDollars` would give "$50.00".
 */
export function discountLine({ BillingDiscount: { Name, Percentage, Amount }, StartDate, EndDate }: CustomerBillingDiscount) {
  const period = [StartDate && `From ${StartDate}`, EndDate && `To ${EndDate}`].filter(Boolean).join(' ')
  return `${Name} - ${Percentage ? inPercent(Percentage) : `$${Amount ?? 0}`} Off - ${period || 'Forever'}`
}

/**
 * The first fee that isn't 0 or missing decides, in the order flat, active, eligible; with none of
 * them the price is "$0.00".
 */
function priceOf({ FixedFee, PEPXActive, PEPXActiveTimespan, PEPXEligible }: BillingPlanRange) {
  if (FixedFee) return `${inDollars(FixedFee)} flat`
  return PEPXActive ? `${inDollars(PEPXActive)}/active ${PEPXActiveTimespan ?? ''}` : inDollars(PEPXEligible)
}

/** One table for each billable object, with a row for each product mix. */
export const priceTables = ({ BillingPlanID, BillableObjectHeaders = {}, BillingPlanRanges = [] }: Partial<BillingPlan>) =>
  Object.entries(BillableObjectHeaders).map(([name, headers]) => {
    // Matches part of the type, ignoring case, so one range can appear in several tables.
    const ranges = BillingPlanRanges.filter((range) => range.BillableObjectType.toLowerCase().includes(name.toLowerCase()))
    // Keys that are whole numbers come in ascending order.
    const rows = Object.entries(groupBy(ranges, 'BillingTypeID')).map(([mix, group]) => ({
      mix,
      minimum: `$${group[1]?.MinimumFee || group[0]!.MinimumFee || 0}`,
      cells: headers.map((header) => {
        // The first range with this header is used, and a header without one gives an empty cell.
        const range = group.find((each) => each.Header === header)
        return { price: range ? priceOf(range) : '', isInherited: !!range && range.BillingPlanID !== BillingPlanID }
      }),
    }))
    return { name, headers, rows }
  })
