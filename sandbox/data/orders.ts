/*
 * Keeps the mall's orders and addresses per member in memory, and makes and fulfils orders. An
 * order starts as Processing with its price already converted to the member's unit; fulfilment
 * then adds a shipment or card codes to that same object. Orders and addresses draw their IDs from
 * one shared counter.
 */
import type { Individual } from '#contract/Menu'
import type { EmployeeAddress, MerchFulfillmentMeta, MerchItem, MerchOrder } from '#contract/MerchMall'
import { moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { fromDollars, inPlanUnit, roundToCents } from '../plans/amounts'
import { remembered } from '../server/state'
import { itemByID, type StoredItem } from './merchandise'
import { personByEmail } from './people'
import { planOf } from './plans'

/** What the mall keeps of one member. */
interface Customer {
  /** Newest first. */
  orders: MerchOrder[]
  addresses: EmployeeAddress[]
  wish?: { item: StoredItem; optionsID?: string; autoOrder?: boolean }
}

const lastID = remembered(() => ({ value: 8000 }))
/**
 * Increments before returning, so the first ID is 8001.
 */
export const nextID = () => ++lastID.current.value

/** An item with its price in the member's unit. */
export const offered = ({ Price, ...item }: StoredItem, member: Individual): MerchItem => ({
  ...item,
  convertedPrice: fromDollars(Price, planOf(member)),
})

export function orderOf(member: Individual, item: StoredItem, Quantity: number, more: Partial<MerchOrder>): MerchOrder {
  const MerchItem = offered(item, member)
  const MerchOrderID = nextID()
  // Rounds after multiplying, so a fraction in the unit price is not rounded once per piece.
  const DisplayPrice = inPlanUnit(roundToCents(MerchItem.convertedPrice * Quantity), planOf(member))
  return {
    MerchOrderID,
    APIOrderID: `SUP-${MerchOrderID}`,
    APIStatus: 'Processing',
    DateAdded: moment(0),
    DisplayPrice,
    Quantity,
    MerchItem,
    ...more,
  }
}

/** The supplier ships the goods, or issues a code for each card. */
export function fulfil(order: MerchOrder, fulfillment_date: string) {
  const { MerchOrderID, MerchItem, Quantity } = order
  const secret = (place: number) => opaqueID(`code ${place}`, MerchOrderID).toUpperCase()
  const shipment = [
    { key: 'SHIPPER', value: 'Cascade Parcel' },
    { key: 'TRACKING', value: `CP${secret(0).slice(0, 12)}` },
  ]
  // Number and PIN are cut from the two ends of one secret, which differs by place.
  const card = (place: number): MerchFulfillmentMeta[] => [
    { key: 'VIRTUAL_CODE_DETAILS', value: '' },
    { key: 'Card Number', value: secret(place).slice(0, 12) },
    { key: 'PIN', value: secret(place).slice(-4) },
    { key: 'Redeem URL', value: 'Redeem', uri: 'https://cards.kestrova.test/redeem' },
  ]
  // Goods travel as one shipment whatever the quantity, but three gift cards make three
  // deliveries, at places 0 to 2.
  const deliveries = MerchItem.AddressRequired ? [shipment] : Array.from({ length: Quantity }, (_, place) => card(place))
  // Changes the order in place and returns it, so an order already in a member's list needs no
  // storing again.
  return Object.assign(order, {
    APIStatus: MerchItem.AddressRequired ? 'Shipped' : 'Issued',
    APIStatusFull: { fulfillments: { Fulfillment: deliveries.map((Meta) => ({ fulfillment_date, metadata: { Meta } })) } },
  })
}

const customers = remembered(() => {
  const member = personByEmail('shopper@example.com')!
  const { FirstName, LastName } = member
  const home = {
    EmployeeAddressID: nextID(),
    Description: '48 Alder St, Portland, OR 97201',
    FirstName,
    LastName,
    Street: '48 Alder St',
    City: 'Portland',
    State: 'OR',
    ZipCode: '97201',
  }
  // IDs are drawn from top to bottom, so here the newest order has the lowest one: go by DateAdded
  // for age. The first stays Processing, the second becomes Issued and the third Shipped.
  const orders = [
    orderOf(member, itemByID(3)!, 1, { DateAdded: moment(-1), EmployeeAddress: home }),
    fulfil(orderOf(member, itemByID(2)!, 1, { DateAdded: moment(-70) }), moment(-69)),
    fulfil(orderOf(member, itemByID(4)!, 2, { DateAdded: moment(-120), EmployeeAddress: home, OptionsID: 12 }), moment(-117)),
  ]
  return new Map<number, Customer>([[member.EmployeeID, { orders, addresses: [home] }]])
})

export function customerOf({ EmployeeID }: Individual) {
  // A member seen for the first time gets empty lists, stored at once so that later additions are
  // kept.
  const customer = customers.current.get(EmployeeID) ?? { orders: [], addresses: [] }
  customers.current.set(EmployeeID, customer)
  return customer
}
