/*
 * Drives the directory of discounts. A start reads the member's place, loads the categories and
 * then the providers, whose answer may in turn bring a place to save. The path in the address
 * selects the category; text, place and map narrow the search. Each change by the member ends in
 * getDiscounts, which takes over the typed text and loads the list again.
 */
import { reactive } from 'vue'
import type { DiscountAffiliate, DiscountCategory, DiscountSearch } from '#contract/Discounts'
import type { Place } from '#contract/Places'
import type { MapSight } from '#app/Services/Maps/maps'
import { isSamePlace, radiusOf } from '#app/Services/Maps/sight'
import { onContext } from '#app/Services/Menu/onContext'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { formatForURL, slugsOf } from '#app/Utility/treePath'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { CommonDiscountCtrl } from './CommonDiscountCtrl'
import { locCookieOf } from './location'

const freshView = () => ({ lasts: noteContext(), place: CommonDiscountCtrl(), choices: reactive({ text: '', showMap: false }) })
/**
 * Outlives the controller, so that a new one on the console can take up the same place and
 * choices. It is replaced once its lasts() no longer holds.
 */
let lastView: ReturnType<typeof freshView> | undefined

/** On the console the directory is one page: search and map stay as one walks the categories. On the phone each path is a screen. */
const currentView = () => (Environment.purpose !== 'mobile' && lastView?.lasts() ? lastView : (lastView = freshView()))

/** The providers of discounts around a place, by category and text. */
export default function DiscountCtrl() {
  const { discountsPath, collectionType = null } = stateParams<{ discountsPath: string; collectionType: string | null }>()
  const { place, choices: search } = currentView()
  const pathArray = slugsOf(discountsPath, 'discounts')
  // The text last searched for, apart from the one being typed: a refresh or a return to the
  // screen must not search for half a word.
  let searched = search.text

  const tree: Load = useLoad('Discounts\\GetDiscountCategories', {
    cacheSeconds: 3600,
    onFailure: 'An error occurred. Please try again.',
    show: (payload) => (screen.categories = payload?.DiscountCategories ?? []),
  })
  const list: Load = useLoad('Discounts\\GetDiscounts', {
    params: searchParams,
    cacheSeconds: 600,
    onFailure: 'We could not load the discounts. Please check your connection and try again.',
    // Without a payload, the providers shown so far stay.
    show(payload) {
      if (!payload) return
      screen.DiscountAffiliates = payload.DiscountAffiliates
      screen.existingDiscountCats = payload.Categories
      place.saveLocation(payload.LocCookie)
    },
  })
  const screen = reactive({
    place,
    search,
    pathArray,
    collectionType,
    tree,
    list,
    categories: [] as DiscountCategory[],
    DiscountAffiliates: undefined as DiscountAffiliate[] | undefined,
    existingDiscountCats: [] as number[],
    /** No search has been answered yet. */
    loading: true,
    changeLocation: false,
    mapInitialized: search.showMap,

    /** Null at the top, nothing where the path names no category. */
    get currentCategoryID(): number | null | undefined {
      // The slug is looked up in the loaded categories, so this is also undefined until they are
      // there.
      return pathArray.length ? findCategoryFromSlug(pathArray.at(-1)!)?.DiscountCategoryID : null
    },
    get candidates(): DiscountCategory[] {
      const current = screen.currentCategoryID
      // A category without a parent counts as one at the top, where the current id is null. If the
      // path names no known category, all are candidates.
      return screen.categories.filter(
        ({ ParentDiscountCategoryID = null }) => current === undefined || ParentDiscountCategoryID === current,
      )
    },
    get offered(): DiscountCategory[] {
      // Narrows the candidates to those that the last answer listed in its Categories.
      return screen.candidates.filter(({ DiscountCategoryID }) => screen.existingDiscountCats.includes(DiscountCategoryID))
    },
    init,
    findCategoryFromSlug,
    getDiscounts,
    toggleLocation: (): boolean => (screen.changeLocation = !screen.changeLocation),
    displayMap() {
      search.showMap = !search.showMap
      // Stays true when the map is hidden again.
      screen.mapInitialized = true
    },
    changeLoc,
    mapChangeFinished,
  })

  onContext(() => void init())
  on('discountsChanged', list.refresh)
  return screen

  async function init() {
    place.setLocationScope()
    // The categories must come first: searchParams needs them to turn the path into a category id.
    // Once loaded they are not asked for again, and if they fail, no list is loaded.
    if (screen.categories.length || (await tree.load())) await showDiscounts()
  }

  function findCategoryFromSlug(slug: string): DiscountCategory | undefined {
    return screen.categories.find(({ Name }) => formatForURL(Name) === slug)
  }

  function searchParams(): DiscountSearch {
    const widest = root.RootData?.Constants?.DiscountLocation.MaxSearchDistance ?? Infinity
    // A radius is sent only while the map shows and one is known. With a radius of 80 and a widest
    // distance of 50, 50 is sent; without the constant there is no upper bound.
    const radius = search.showMap && place.loc?.Radius ? Math.min(place.loc.Radius, widest) : undefined
    return { categoryID: screen.currentCategoryID, searchText: searched, collectionType, ...place.center, ...(radius && { radius }) }
  }

  async function getDiscounts() {
    searched = search.text
    await showDiscounts()
  }

  async function showDiscounts() {
    await list.load()
    // Can only go from true to false, so later searches don't count as the first one.
    screen.loading &&= list.loading
  }

  function changeLoc(chosen: Place) {
    const text = locCookieOf(chosen)
    if (!text) return
    // Must come before the search, which reads its centre from the saved place.
    place.saveLocation(text)
    screen.changeLocation = false
    void getDiscounts()
  }

  /** Only the member's moves count, and the first radius: else the map would follow the list, and the list the map. */
  function mapChangeFinished(sight: MapSight, byMember: boolean) {
    if (!search.showMap) return
    const { lat, lng } = sight.center
    const hasMoved = byMember && !!lat && !!lng && !(place.center && isSamePlace(place.center, sight.center))
    // This text has a position but no city, so the place keeps its last display name and its
    // radius.
    if (hasMoved) place.saveLocation(`${lat}|${lng}`)
    // Read after the save, which puts a new object in place.loc; a radius set on the former one
    // would be lost.
    const { loc } = place
    // With a radius of 10, zooming out to 25 stores 25 and searches again. Zooming in to 5 keeps
    // 10, and without a move there is no new search.
    const isWider = !!loc && (!loc.Radius || (byMember && radiusOf(sight) > loc.Radius))
    if (isWider) loc.Radius = radiusOf(sight)
    if (hasMoved || isWider) void getDiscounts()
  }
}
