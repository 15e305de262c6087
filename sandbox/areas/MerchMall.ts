/*
 * Runs the mall: balance, catalog, a shopping list of one item, and orders. `baseDataOf` is the
 * one source for what a member can spend; the catalog uses it to filter by price, and `obstacle`
 * to decide whether an order can be paid. An order passes all its checks before anything is
 * stored, and is then charged to the member, to the organisation's escrow, or to neither when it
 * is a gift. Balances fall because a payment is added, not because a figure is changed.
 */
import type { Individual } from '#contract/Menu'
import { noAddress, type MerchBaseData, type MerchItem, type MerchSort } from '#contract/MerchMall'
import { sameID } from '#contract/Plan'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { recordsOf } from '../data/activityRecords'
import { constants } from '../data/constants'
import { adHocOrders, hasEscrow } from '../data/escrow'
import { categories, itemByID, merchandise } from '../data/merchandise'
import { customerOf, fulfil, offered, orderOf } from '../data/orders'
import { planOf } from '../data/plans'
import { isInService } from '../data/statuses'
import { addPayment, balancesOf } from '../payouts/accounts'
import { day, moment } from '../tools/dates'
import { roundToCents, inPlanUnit, sum } from '../plans/amounts'
import { individual, isStaff, may, realIndividual, seesPersonalData } from '../server/who'

const gone = 'This item is no longer available.'
const mostItems = 100

/** The mall is open to those who send rewards there, and to few who have left; their share of what requirements hold back comes soon. */
function baseDataOf(member: Individual) {
  // Without a payout to the mall there is no such entry; both balances are then 0 and `allowed` is
  // false.
  const mall = balancesOf(member).find((way) => way.IsMerchType)
  const availableBalance = mall?.Balance ?? 0
  // Only the mall's part of the locked rewards counts: 40 locked at 25 percent gives 40 * 25 / 100
  // = 10.
  const pendingBalance = roundToCents((sum(recordsOf(member), (each) => each.LockedValue) * (mall?.DistributionPercentage ?? 0)) / 100)
  return {
    allowed: !!mall && !member.IsMallClosed,
    escrowSet: hasEscrow(member.EmployerID),
    Categories: categories,
    availableBalance,
    pendingBalance,
    formattedBalance: inPlanUnit(availableBalance, planOf(member)),
    formattedPendingBalance: inPlanUnit(pendingBalance, planOf(member)),
    PaidUntil: mall?.PaidUntil,
  } satisfies MerchBaseData
}

/**
 * Its keys are also the list of accepted sort orders, against which GetMerchItems checks a
 * request. Popularity is simply the order of the item IDs.
 */
const orders: Record<MerchSort, (one: MerchItem, other: MerchItem) => number> = {
  'APIPopularity asc': (one, other) => one.MerchItemID - other.MerchItemID,
  'Name asc': (one, other) => one.Name.localeCompare(other.Name),
  'Name desc': (one, other) => other.Name.localeCompare(one.Name),
  'Price asc': (one, other) => one.convertedPrice - other.convertedPrice,
  'Price desc': (one, other) => other.convertedPrice - one.convertedPrice,
}

/** Why the member can't pay so much. */
function obstacle(member: Individual, total: number) {
  // The first reason that applies is the one shown, so the balance is only mentioned to members
  // who could otherwise order. A total equal to the balance passes.
  const { allowed, escrowSet, availableBalance } = baseDataOf(member)
  if (!allowed) return 'None of your rewards go to the mall.'
  if (!isInService(member.EmployerID!)) return 'Your organization has ended its program, so nothing can be ordered any more.'
  if (!escrowSet) return 'Your organization is still getting rewards set up.'
  return total > availableBalance ? 'You do not have sufficient balance to place this order.' : undefined
}

export const answers = whileOffered('AllowBenefit', {
  'MerchMall\\RenderItems': (_, call) => ok(baseDataOf(individual(call)!)),

  'MerchMall\\GetMerchItems': ({ searchTerm, categoryIDs, belowBalance, sort, page, limit }, call) => {
    // hasOwn keeps inherited names such as 'toString' from being taken for a sort order. The page
    // check is written as a negation so that NaN and missing numbers fail it too.
    if (!Object.hasOwn(orders, sort) || !(page >= 1 && limit >= 1)) return refuse('The catalog has no such page.')
    const member = individual(call)!
    // Infinity lets the same comparison pass every price when no limit is asked for.
    const most = belowBalance ? baseDataOf(member).availableBalance : Infinity
    // An empty search gives one empty word, which every name contains, so nothing is filtered out.
    const words = searchTerm.toLowerCase().split(' ')
    // Prices are converted for the member before filtering, as both the filter and the sort read
    // convertedPrice. The first filter already makes a new array, so sorting does not disturb the
    // shared merchandise.
    const found = merchandise
      .filter(({ MerchCategoryID }) => !categoryIDs?.length || categoryIDs.some((each) => each.MerchCategoryID === MerchCategoryID))
      .map((item) => offered(item, member))
      // Where points are worth nothing, everything costs infinitely many.
      .filter(
        ({ Name, convertedPrice }) =>
          convertedPrice < Infinity && convertedPrice <= most && words.every((word) => Name.toLowerCase().includes(word)),
      )
      .sort(orders[sort])
    // With 45 items and a limit of 20 there are 3 pages, and page 2 holds items 21 to 40. A page
    // past the end is empty, not refused.
    return ok({ MerchItems: found.slice((page - 1) * limit, page * limit), TotalPages: Math.ceil(found.length / limit) })
  },

  'MerchMall\\GetMerchItemDetails': ({ merchItemID, getBaseData }, call) => {
    const member = individual(call)!
    const item = itemByID(merchItemID)
    return item ? ok({ Item: offered(item, member), baseData: getBaseData ? baseDataOf(member) : undefined }) : refuse(gone)
  },

  'MerchMall\\GetShoppingList': (_, call) => {
    const { wish } = customerOf(individual(call)!)
    // There is room for one wish, so the list has one item or none, priced for the member at the
    // time of asking.
    return ok(wish ? [offered(wish.item, individual(call)!)] : [])
  },

  'MerchMall\\AddMerchToShoppingList': ({ merchItemID, optionsID }, call) => {
    const item = itemByID(merchItemID)
    if (!item) return refuse(gone)
    // Replaces whatever was wished for before. An automatic order switched on for the old item
    // goes with it, as the new wish starts without one.
    customerOf(individual(call)!).wish = { item, optionsID }
    return ok()
  },

  'MerchMall\\ToggleShoppingListAutoOrder': ({ merchItemID, turnOn }, call) => {
    const { wish } = customerOf(individual(call)!)
    // Also refuses when nothing is wished for. An ID that no longer matches must not switch on the
    // automatic order of another item.
    if (wish?.item.MerchItemID !== merchItemID) return refuse('This item is not on your shopping list.')
    wish.autoOrder = turnOn
    return ok()
  },

  'MerchMall\\ClearMerchShoppingList': (_, call) => {
    customerOf(individual(call)!).wish = undefined
    return ok()
  },

  'MerchMall\\PlaceMerchOrder': ({ merchItemID, addressID, quantity, merchOptionID, adhoc, gift }, call) => {
    const member = individual(call)!
    const customer = customerOf(member)
    const item = itemByID(merchItemID)
    const EmployeeAddress = customer.addresses.find((each) => sameID(each.EmployeeAddressID, addressID))
    if ((adhoc || gift) && !isStaff(call)) return refuse('Only our staff place such orders.')
    // An order can't be ad hoc and a gift at once, since the two are paid differently. The right
    // is looked up on the person signed in, not on the member acted for.
    if (gift && (adhoc || !may(realIndividual(call), 'kestrova-gift-orders'))) return refuse('You may not place this gift order.')
    if (!item) return refuse(gone)
    // isInteger also turns away fractions, NaN and numbers sent as text, any of which would spoil
    // the amount.
    if (!Number.isInteger(quantity) || quantity < 1 || quantity > mostItems) return refuse(`Please order from 1 to ${mostItems} items.`)
    // These two belong together: an option must be one the item has, and an item with options
    // can't be ordered without one.
    if (merchOptionID && !item.Options?.some(({ id }) => sameID(id, merchOptionID))) return refuse('This item has no such option.')
    if (!merchOptionID && item.Options?.length) return refuse('Please go back to the item and choose an option.')
    // An unknown address is refused even for items that need none. Only the agreed value for "no
    // address" passes, and only for those items.
    if (!EmployeeAddress && (item.AddressRequired || addressID !== noAddress)) return refuse('Please choose one of your addresses.')

    // 1.1 * 3 gives 3.3000000000000003 in floating point; unrounded, it would exceed a balance of
    // 3.3 and be refused.
    const Amount = roundToCents(offered(item, member).convertedPrice * quantity)
    const isOwn = !adhoc && !gift
    // For ad hoc and gift orders this is false, so neither the balance nor the state of the
    // program stands in their way.
    const refusal = isOwn && obstacle(member, Amount)
    if (refusal) return refuse(refusal)
    const order = orderOf(member, item, quantity, { OptionsID: merchOptionID, EmployeeAddress })
    // The newest order goes first. What needs no address is fulfilled at once; the rest waits
    // until RefreshMerchOrderData.
    customer.orders.unshift(item.AddressRequired ? order : fulfil(order, moment(0)))
    // This payment is what lowers the balance. It carries the order's ID, so the two can be
    // matched.
    if (isOwn) {
      addPayment(member, {
        EmployeePaymentID: order.MerchOrderID,
        DisbursementTypeID: constants.DisbursementType.CatalogAPI,
        DisplayName: 'Merchandise Mall',
        PaymentDate: day(0),
        DateSettled: day(0),
        DateSettledAccurate: true,
        Amount,
      })
    }
    // Escrow is charged the item's own Price, not the price converted for the member. The amount
    // is negative because it leaves the account: 100 items at 1.10 are booked as -110.
    if (adhoc) {
      const { EmployerID, FullName } = member
      adHocOrders.current.push({
        EmployerID,
        Date: day(0),
        Amount: -roundToCents(item.Price * quantity),
        text: `Merchandise Mall, ${FullName}`,
      })
    }
    return ok()
  },

  'MerchMall\\GetMerchOrderHistory'(_, call) {
    // Within this answer `orders` is the customer's list and hides the table of sort orders above.
    const { orders } = customerOf(individual(call)!)
    // Whoever reads a gift card's code can spend it.
    return ok(seesPersonalData(call) ? orders : orders.map((each) => ({ ...each, APIStatusFull: undefined })))
  },

  // Whenever it is asked, the supplier has just shipped.
  'MerchMall\\RefreshMerchOrderData': ({ merchOrderID }, call) => {
    const order = customerOf(individual(call)!).orders.find((each) => each.MerchOrderID === merchOrderID)
    if (!isStaff(call) || !order) return refuse('You may not refresh this order.')
    // An order already fulfilled keeps its first status, so asking again changes nothing.
    if (!order.APIStatusFull) fulfil(order, moment(0))
    return ok()
  },
})
