import type { MerchBaseData, MerchItem } from '#contract/MerchMall'
import { formatAmount } from '#app/Services/UIKit/filters'
import { may } from '#app/Utility/may'
import { root } from '#framework/root'

const planOf = () => root.RootData?.Individual?.FeatureSet?.Plan
const inCents = (amount: number | string | undefined) => Math.round(Number(amount ?? 0) * 100)

/** Whether the mall's screens ask the server at all. What the server then says of `allowed` stands. */
export const hasAccess = () => !!planOf() || !!root.ShowKestrovaAdminTools

export const inPlanUnit = (amount: number) => formatAmount(amount, planOf()?.ShortFormat ?? '$%s', planOf()?.Unit)

/** A whole number from 1, however it was written; nothing for anything else. */
export const quantityOf = (given: unknown) => (/^[1-9]\d{0,5}$/.test(String(given)) ? Number(given) : undefined)

export const totalOf = ({ convertedPrice }: MerchItem, quantity: number) => (inCents(convertedPrice) * quantity) / 100

/** No order is taken back, so nobody gets a size that they didn't choose. */
export const lacksOption = ({ Options }: MerchItem, merchOptionID: string | undefined) => !!Options?.length && !merchOptionID

export const isCovered = (item: MerchItem, quantity: number, { availableBalance }: MerchBaseData) =>
  inCents(availableBalance) > 0 && inCents(totalOf(item, quantity)) <= inCents(availableBalance)

/** Whoever acts for a member, but for our staff, looks at the mall and orders nothing. */
export function maySpend() {
  const { Individual, RealIndividual } = root.RootData ?? {}
  return Individual?.EmployeeID === RealIndividual?.EmployeeID || may('signedIn', 'kestrova-admin-tools')
}

export const canPay = (item: MerchItem, quantity: number | undefined, data: MerchBaseData) =>
  maySpend() && !!quantity && !!data.escrowSet && isCovered(item, quantity, data)
