import { shallowReactive, watch } from 'vue'
import { noAddress } from '#contract/MerchMall'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { outlasting } from '#app/Services/UIKit/outlasting'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { broadcast } from '#framework/events'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { canPay, lacksOption, quantityOf } from './paying'
import { useAddresses } from './useAddresses'
import { useItem, type ItemParams } from './useItem'

const placed = 'Your order has been placed. Please allow up to 5 business days to process your order.'
const whereToLook = 'Please look at your order history before you order again.'

/** Stands in the store while the member's order is under way. It outlasts the page, after which no reply tells what came of the order. */
const noteOfMember = () => `orderUnderWay${root.RootData?.Individual?.EmployeeID}`
/** The notes of those orders of which we could not tell. */
const inDoubt = shallowReactive(new Set(Object.keys(outlasting()).filter((key) => key.startsWith('orderUnderWay'))))

/** The checkout. */
export default function MerchMallOrderCtrl() {
  const handed = stateParams<ItemParams & { activeQuantity: string; adhoconly: boolean }>()
  const item = useItem({ isCheckout: true })
  const addresses = useAddresses()
  /** From the tap until the member has read what came of it, whichever checkout they open meanwhile. */
  const underWay = useUnderWay('order')
  const screen = shallowReactive({
    item,
    addresses,
    merchItemID: handed.merchItemID,
    merchOptionID: handed.product?.merchOptionID,
    quantity: quantityOf(handed.activeQuantity),

    underWay,
    /** The member may have ordered already, and has to look. */
    get mustLook(): boolean {
      return !underWay.isOn && inDoubt.has(noteOfMember())
    },
    /** The member can't pay; staff can still order. */
    get adhoconly(): boolean {
      return !!handed.adhoconly || !item.product || !canPay(item.product, screen.quantity, item.data)
    },
    get lacksOption(): boolean {
      return !!item.product && lacksOption(item.product, screen.merchOptionID)
    },
    /** It is known what goes where. */
    get isComplete(): boolean {
      return !!screen.quantity && !screen.lacksOption && (!item.product?.AddressRequired || !!addresses.orderAddress)
    },
    whereToLook,
    PlaceOrder,
    showHistory,
  })
  const loadAddresses = () => item.product?.AddressRequired && addresses.GetEmployeeAddresses()
  watch(() => item.product?.AddressRequired, loadAddresses, { immediate: true })
  onReturn(loadAddresses)
  return screen

  async function PlaceOrder(kind?: 'adhoc' | 'gift') {
    if (underWay.isOn) return
    const ends = underWay.begin()
    const lasts = noteContext()
    const { MerchItemID: merchItemID, AddressRequired } = item.product!
    const addressID = AddressRequired ? addresses.orderAddress!.EmployeeAddressID : noAddress
    const order = { merchItemID, addressID, quantity: screen.quantity!, merchOptionID: screen.merchOptionID, ...(kind && { [kind]: true }) }
    const note = noteOfMember()
    outlasting().setItem(note, '')
    // After no reply the member leaves the checkout, so each press is a draft of its own.
    const reply = await maskedCall('MerchMall\\PlaceMerchOrder', order, {
      draft: createDraft(),
      onFailure: false,
      changes: ['payoutsChanged'],
    })
    if (reply) outlasting().removeItem(note)
    else inDoubt.add(note)
    if (!lasts()) return
    broadcast('ordersChanged')

    if (reply?.success) service('UI').ShowAlert(placed, 'Order Successful', () => void leave({}).then(ends))
    else if (!reply) service('UI').ShowAlert(unanswered(whereToLook), undefined, () => void showHistory().then(ends))
    else ends()
  }

  function showHistory() {
    outlasting().removeItem(noteOfMember())
    inDoubt.delete(noteOfMember())
    // What was loaded before the order arrived would say that there is none.
    broadcast('ordersChanged')
    return leave({ history: true })
  }

  /** Back doesn't lead to a checkout that is done. */
  async function leave(params: { history?: true }) {
    const { name, params: shown } = navigation.current
    if (name === 'app.rewardsmallorder' && String(shown.merchItemID) === String(handed.merchItemID))
      await navigation.go('app.rewardsmall', params, { replace: true, reload: params.history })
  }
}
