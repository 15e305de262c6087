/*
 * Lets the member choose a quantity and an option for one item, then order it or put it on the
 * shopping list. useItem supplies the product and its base data; the getters work out from these
 * and the two inputs whether an order is possible. Until the product is there, lacksOption and
 * canPay are both false.
 */
import { shallowReactive } from 'vue'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { canPay, lacksOption, quantityOf } from './paying'
import { useItem } from './useItem'

/** The console's field takes one digit; the phone offers a list. */
export const mostItems = Environment.purpose === 'mobile' ? 100 : 9

/** One item: how many of it, and whether the member can pay for that. */
export default function MerchMallDetailsCtrl() {
  const item = useItem()
  const screen = shallowReactive({
    item,
    activeQuantity: 1 as number | string,
    merchOptionID: undefined as string | undefined,

    /** Nothing while the field holds none. */
    get quantity(): number | undefined {
      const quantity = quantityOf(screen.activeQuantity)
      // A number above the limit counts as none: with a limit of 9, entering 12 gives undefined
      // and is not cut to 9.
      return quantity && quantity <= mostItems ? quantity : undefined
    },
    get lacksOption(): boolean {
      return !!item.product && lacksOption(item.product, screen.merchOptionID)
    },
    get canPay(): boolean {
      return !!item.product && canPay(item.product, screen.quantity, item.data)
    },

    StartOrder(adhoconly: boolean) {
      // A copy, so the chosen option travels with the order without being written into the loaded
      // item.
      const product = { ...item.product, merchOptionID: screen.merchOptionID }
      void navigation.go('app.rewardsmallorder', {
        merchItemID: product.MerchItemID,
        activeQuantity: screen.quantity,
        product,
        data: item.data,
        adhoconly,
      })
    },

    async AddToShoppingList() {
      const reply = await maskedCall('MerchMall\\AddMerchToShoppingList', {
        merchItemID: item.product!.MerchItemID,
        optionsID: screen.merchOptionID,
      })
      // The choices are reset only after a success; otherwise they stay for another try.
      if (!reply?.success) return
      service('UI').ShowAlert('Item Added to Shopping List!')
      Object.assign(screen, { activeQuantity: 1, merchOptionID: undefined })
    },
  })
  return screen
}
