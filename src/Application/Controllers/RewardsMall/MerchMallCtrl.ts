/*
 * Runs the catalogue: render loads the base data and then the items, and search loads the items
 * alone. Any change to the criteria leads to search, typing after a pause and the other fields at
 * once. The variable page is what is asked for next, while currentPage on the screen follows only
 * when the items arrive. Balance and context events call render, which keeps the page.
 */
import { reactive, shallowReactive, watch } from 'vue'
import type { MerchBaseData, MerchItem, MerchSearch, MerchSort } from '#contract/MerchMall'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { useInView } from '#framework/lifetime'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { after } from '#framework/timers'
import { noteBaseData } from './baseData'
import { hasAccess } from './paying'

export const sortOrders: { value: MerchSort; label: string }[] = [
  { value: 'APIPopularity asc', label: 'Popularity' },
  { value: 'Name asc', label: 'Name (A to Z)' },
  { value: 'Name desc', label: 'Name (Z to A)' },
  { value: 'Price asc', label: 'Price (Low to High)' },
  { value: 'Price desc', label: 'Price (High to Low)' },
]

/** The catalogue. It lives on while the member looks at items, and keeps their search and their page. */
export default function MerchMallCtrl() {
  const criteria = reactive<MerchSearch>({ searchTerm: '', sort: 'APIPopularity asc' })
  const isInView = useInView()
  let page = 1
  let cancelTyping = () => {}

  const base = useLoad('MerchMall\\RenderItems', { errorScreen: true, show: (data) => void (screen.data = noteBaseData(data)) })
  // Who searches goes on typing: only the items are masked.
  const items = useLoad('MerchMall\\GetMerchItems', {
    // Evaluated at each load, so it picks up the criteria and page of that moment.
    params: () => ({ ...criteria, page, limit: 100 }),
    cacheSeconds: 600,
    mask: false,
    // If page 3 is asked for and only 2 are left, search starts again at page 1. Math.max keeps an
    // empty result, with 0 pages, from loading page 1 over and over.
    show({ MerchItems = [], TotalPages = 0 } = {}) {
      // After an order fewer items may be below the balance.
      if (page > Math.max(1, TotalPages)) search()
      else Object.assign(screen, { products: MerchItems, currentPage: page, totalPages: TotalPages })
    },
  })
  const screen = shallowReactive({
    data: { allowed: true } as MerchBaseData,
    criteria,
    base,
    items,
    products: [] as MerchItem[],
    currentPage: undefined as number | undefined,
    totalPages: 0,
    showsHistory: !!stateParams<{ history: boolean }>().history,

    render,
    search,
    // Counts from the page on display, so two quick clicks ask for the same page instead of
    // skipping one.
    prevPage: (): void => search(screen.currentPage! - 1),
    nextPage: (): void => search(screen.currentPage! + 1),
    ShowShoppingList: () => void navigation.go('app.rewardsmallshoppinglist'),
    toggleHistory: () => void (screen.showsHistory = !screen.showsHistory),
  })

  watch(
    () => criteria.searchTerm,
    () => {
      // Each keystroke restarts the half second, so only the last one leads to a search, and none
      // if the member has left by then.
      cancelTyping()
      cancelTyping = after(500, () => isInView() && search())
    },
  )
  // Wrapped in a function because watch passes the new value first, which search would take for a
  // page number.
  watch(
    () => [criteria.categoryIDs, criteria.sort, criteria.belowBalance],
    () => search(),
  )
  // Runs at the very moment the member changes, so one member's items do not linger for the next
  // and a later render is not undone.
  watch(() => root.RootData?.Individual?.EmployeeID, forget, { flush: 'sync' })
  onContext(render)
  on('showAdminToolsUpdated', render)
  on('payoutsChanged', render)
  on('activitiesChanged', render)
  return screen

  function forget() {
    page = 1
    Object.assign(screen, { data: { allowed: true }, products: [], currentPage: undefined, totalPages: 0 })
  }

  async function render() {
    // Without access neither call is made; the data only says that the mall is not allowed.
    if (!hasAccess()) return void (screen.data = { allowed: false })
    await base.load()
    await items.load()
  }

  function search(pageNumber = 1) {
    // Drops a search still waiting from typing, which would otherwise load again and jump back to
    // page 1.
    cancelTyping()
    page = pageNumber
    screen.showsHistory = false
    void items.load()
  }
}
