/*
 * Words the names and titles shown with payout settings, from a fulfilment or from the root data.
 */
import type { CustomerFulfillmentPref } from '#contract/Fulfillment'
import { root } from '#framework/root'

export const userGroupOf = (id: number | null) => root.RootData?.Organization?.FeatureSets?.find((each) => each.FeatureSetID === id)

/** The name of a user group; with null, that of the organisation. */
export const groupNameOf = (id: number | null) => (id ? userGroupOf(id)?.Name : root.RootData?.Organization?.Organization) ?? ''

/**
 * The suffix brings its own leading space and is empty without a code, so `titleOf` can append it
 * unconditionally.
 */
export const forCompany = ({ CurrentOrFutureCustomerPref: { EmployerCodeSimple } }: CustomerFulfillmentPref) =>
  EmployerCodeSimple ? ` for Company ID ${EmployerCodeSimple}` : ''

export const titleOf = (pref: CustomerFulfillmentPref) => pref.FulfillmentType.Name + forCompany(pref)

/**
 * Null counts as false, so an undecided setting reads as no payments.
 */
export const deactivatedUsers = (arePaid: boolean | null) => `${arePaid ? 'Payments' : 'No payments'} will be made to deactivated users`
