/*
 * Loads the member's shopping list into reactive state and offers two calls that change it.
 * Clearing reloads the list after a success, while the toggle only passes a refresh as `findOut`.
 * The context hook and the admin tools event start the same load, which asks nothing without
 * access.
 */
import { shallowReactive } from 'vue'
import type { MerchItem } from '#contract/MerchMall'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { hasAccess } from './paying'

/** What the member saves up for. */
export default function MerchMallShoppingListCtrl() {
  // The callback names `screen` before its declaration, which works because loads start only after
  // it.
  const loader = useLoad('MerchMall\\GetShoppingList', { show: (list = []) => void (screen.shoppingList = list) })
  const screen = shallowReactive({
    shoppingList: undefined as MerchItem[] | undefined,
    loader,
    getShoppingList,
    ToggleShoppingListAutoOrder: (merchItemID: number, turnOn: boolean) =>
      maskedCall('MerchMall\\ToggleShoppingListAutoOrder', { merchItemID, turnOn }, { findOut: loader.refresh }),

    async ClearShoppingList() {
      if ((await maskedCall('MerchMall\\ClearMerchShoppingList', {}, { findOut: loader.refresh }))?.success) await loader.load()
    },
  })
  onContext(getShoppingList)
  on('showAdminToolsUpdated', getShoppingList)
  return screen

  function getShoppingList() {
    if (hasAccess()) void loader.load()
  }
}
