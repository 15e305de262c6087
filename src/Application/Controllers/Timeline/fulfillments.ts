/*
 * Turns a shop order into blocks of labelled lines for display. `blocksOf` writes the block of the
 * order itself and then passes each fulfillment to `fulfilled`, which looks up its metadata by key
 * and adds up to two blocks, one for a shipment and one for a code. An order without fulfillments
 * gives the first block alone.
 */
import type { EmployeeAddress, MerchFulfillment, MerchFulfillmentMeta, MerchOrder } from '#contract/MerchMall'
import { webAddress } from '#app/Utility/addresses'
import { formatDate } from '#framework/dates'

export type OrderLine = [label: string, value: string | number | undefined]

/** Each supplier has its own names for these. */
const codeKeys = ['VIRTUAL_CODE', 'Account Number', 'eGift Number', 'Card Number', 'CARD_NUMBER', 'Gift Card Number', 'PAN']
/**
 * The order here is the order on the screen, whatever the order of the metadata: PIN before Pin in
 * the input still shows Pin first.
 */
const pinKeys = ['VIRTUAL_CODE_PASSWORD', 'Gift Card Pin', 'Challenge Code', 'Pin', 'PIN']
const linkKeys = ['VIRTUAL_CODE_LINK', 'Gift Card Url', 'URL', 'Redeem URL']

export const findKey = (input: MerchFulfillmentMeta[] | undefined, searchTerm: string) => input?.find(({ key }) => key === searchTerm)

const linesOf = ({ FirstName, LastName, Street, Street2, City, State, ZipCode }: EmployeeAddress) =>
  [`${FirstName} ${LastName}`, Street, Street2, `${City}, ${State} ${ZipCode}`].filter(Boolean).join('\n')

/** What there is to tell of an order: first what was ordered, then each shipment and each issued code. */
export function blocksOf(order: MerchOrder): { lines: OrderLine[]; links?: string[] }[] {
  const { DisplayPrice, Quantity, OptionsID, MerchItem, APIStatusFull } = order
  // Both ids are compared as text, so that 7 matches "7". If no option matches, the line below
  // shows the bare id instead.
  const option = MerchItem.Options?.find(({ id }) => String(id) === String(OptionsID))?.name
  const chosen: OrderLine[] = OptionsID ? [['Option:', option ?? OptionsID]] : []
  return [
    {
      lines: [
        ['Price:', DisplayPrice],
        ['Quantity:', `${Quantity} each`],
        ...chosen,
        ['Brand:', MerchItem.Brand],
        ['Model:', MerchItem.Model],
      ],
    },
    ...(APIStatusFull?.fulfillments?.Fulfillment ?? []).flatMap((each) => fulfilled(each, order.EmployeeAddress)),
  ]
}

function fulfilled({ fulfillment_date, metadata }: MerchFulfillment, address?: EmployeeAddress) {
  const date = formatDate(fulfillment_date, 'MMM D, YYYY h:mm A')
  const entry = (key: string) => findKey(metadata?.Meta, key)
  // Keys without an entry vanish, since `flatMap` flattens the empty array.
  const entries = (keys: string[]) => keys.flatMap((key) => entry(key) ?? [])
  const labelled = (label: string, keys: string[]) => entries(keys).map(({ value }): OrderLine => [label, value])

  const shipment: OrderLine[] = [
    ['Date Shipped:', date],
    ['Carrier:', entry('SHIPPER')?.value],
    ['Tracking Number:', entry('TRACKING')?.value],
    ['Shipping Address:', address && linesOf(address)],
  ]
  const code: OrderLine[] = [['Date Issued:', date], ...labelled('Code:', codeKeys), ...labelled('Pin:', pinKeys)]
  // A non-empty `uri` wins over `value`. What `webAddress` gives nothing for is left out, as with
  // the "javascript:" link in the test.
  const links = entries(linkKeys).flatMap(({ uri, value }) => webAddress(uri || value) ?? [])
  // The presence of an entry decides, not its value. A fulfillment with both keys gives two
  // blocks, and one with neither gives none.
  return [...(entry('TRACKING') ? [{ lines: shipment }] : []), ...(entry('VIRTUAL_CODE_DETAILS') ? [{ lines: code, links }] : [])]
}
