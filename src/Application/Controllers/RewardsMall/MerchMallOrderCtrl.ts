import { shallowReactive, watch } from 'vue'
import { noAddress } from '#contract/MerchMall'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { broadcast } from '#framework/events'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { canPay, quantityOf } from './paying'
import { useAddresses } from './useAddresses'
import { useItem, type ItemParams } from './useItem'

const placed = 'Your order has been placed. Please allow up to 5 business days to process your order.'
const unanswered = 'We could not tell whether your order was placed. Please look at your order history before you order again.'

/** The checkout. */
export default function MerchMallOrderCtrl() {
  const handed = stateParams<ItemParams & { activeQuantity: string; adhoconly: boolean }>()
  const item = useItem()
  const addresses = useAddresses()
  const isInView = useInView()
  const screen = shallowReactive({
    item,
    addresses,
    merchItemID: handed.merchItemID,
    merchOptionID: handed.product?.merchOptionID,
    quantity: quantityOf(handed.activeQuantity),
    /** From the tap until the member has read what came of it. */
    orderingNow: false,

    /** The member can't pay; staff can still order. */
    get adhoconly(): boolean {
      return !!handed.adhoconly || !item.product || !canPay(item.product, screen.quantity, item.data)
    },
    /** It is known how many go where. */
    get isComplete(): boolean {
      return !!screen.quantity && (!item.product?.AddressRequired || !!addresses.orderAddress)
    },
    PlaceOrder,
  })
  watch(
    () => item.product?.AddressRequired,
    (isShipped) => isShipped && addresses.GetEmployeeAddresses(),
    { immediate: true },
  )
  return screen

  async function PlaceOrder(kind?: 'adhoc' | 'gift') {
    if (screen.orderingNow) return
    screen.orderingNow = true
    const lasts = noteContext()
    const { MerchItemID: merchItemID, AddressRequired } = item.product!
    const addressID = AddressRequired ? addresses.orderAddress!.EmployeeAddressID : noAddress
    const order = { merchItemID, addressID, quantity: screen.quantity!, merchOptionID: screen.merchOptionID, ...(kind && { [kind]: true }) }
    const reply = await maskedCall('MerchMall\\PlaceMerchOrder', order, { onFailure: false, changes: ['payoutsChanged'] })
    broadcast('ordersChanged')

    if (reply?.success) service('UI').ShowAlert(placed, 'Order Successful', () => leave({}))
    else if (!reply && lasts()) service('UI').ShowAlert(unanswered, undefined, () => leave({ history: true }))
    else screen.orderingNow = false
  }

  /** Back doesn't lead to a checkout that is done. */
  async function leave(params: { history?: true }) {
    if (isInView()) await navigation.go('app.rewardsmall', params, { replace: true, reload: params.history })
    screen.orderingNow = false
  }
}
