import { onActivated, onDeactivated, onScopeDispose, shallowReactive } from 'vue'
import type { CorporateRateFacility } from '#contract/CorporateRates'
import type { LatLng } from '#contract/Places'
import { GeoPal } from '#app/Services/Geo/GeoPal'
import { mapsKey, type MapSight } from '#app/Services/Maps/maps'
import { radiusOf } from '#app/Services/Maps/sight'
import { onContext } from '#app/Services/Menu/onContext'
import { sideMenu } from '#app/Services/MobileUX/sideMenu'
import { useLayer } from '#app/Services/UIKit/layers'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { settings } from '#settings'

/** Miles, while no map says what is in sight. */
const firstRadius = 3
const onFailure = 'We could not search just now. Please check your connection and try again.'

/** The facilities with a corporate rate or a deal, around the member or a city. */
export default function CorporateRatesCtrl() {
  const ui = service('UI')
  const isHere = useInView()
  let rad: string | number = firstRadius
  /** What the results answer; the field may hold more by now. */
  let keywords = ''
  let lastLookedUp = ''
  let searches = 0
  let locating = false

  const results: Load = useLoad('CorporateRates\\GetFacilitiesWithCoords', {
    params: () => ({ ...screen.center!, rad, cat: 0, keywords }),
    mask: false,
    onFailure,
    show(found) {
      screen.CurrentFacilities = found ?? []
      screen.chosenID = screen.DealOpen?.facility.Whitelist.ActivityWhitelistID
    },
  })
  const screen = shallowReactive({
    keywords: '',
    location: '',
    /** The last text that was no place. */
    notFound: '',
    center: undefined as LatLng | undefined,
    CurrentFacilities: undefined as CorporateRateFacility[] | undefined,
    /** The facility whose pin is blue. */
    chosenID: undefined as number | undefined,
    /** The panel, in summary or in full. */
    DealOpen: undefined as { facility: CorporateRateFacility; full: boolean } | undefined,
    showsList: false,
    hasNoMap: false,
    results,

    DoSearch: () => ui.masked(searchByButton, 'Loading results...'),
    settled,
    select,
    ShowDetail: (facility: CorporateRateFacility, full: boolean): void => void (screen.DealOpen = { facility, full }),
    HideDetail: (): void => void (screen.DealOpen = undefined),
    ToggleDisplay() {
      screen.HideDetail()
      screen.showsList = !screen.showsList
      if (screen.showsList) screen.chosenID = undefined
    },
    /** Only a map without a key is gone for good; any other offers to try again. */
    withoutMap: (): void => void Object.assign(screen, { hasNoMap: !mapsKey(), showsList: true }),
  })

  leaveDragsToMap()
  useLayer(() => !!screen.DealOpen && navigation.current.name === 'app.corporate_rates', screen.HideDetail)
  onContext(locate)
  // Another screen's search may have taken the place of this one's.
  onDeactivated(() => (locating = false))
  return screen

  /** Whatever comes of the permission: without a position the map opens at its default. */
  function locate() {
    if (locating) return
    if (screen.center) return void results.load()
    locating = true
    service('LocationSettings').LocationAvailable(async () => {
      if (!isHere()) return
      const center = await ui.masked(findPosition, 'Finding your location...')
      if (!isHere()) return
      screen.center = center
      await ui.masked(results.load, 'Loading results...')
    })
  }

  async function searchByButton() {
    const address = screen.location.trim()
    const search = ++searches
    screen.notFound = ''
    if (address && address !== lastLookedUp) {
      const reply = await maskedCall(
        'CorporateRates\\GeocodeFromAddress',
        { address: encodeURIComponent(address) },
        { mask: false, quiet: true, onFailure },
      )
      if (!reply || search !== searches) return
      const found = reply.success && reply.payload?.results?.[0]?.geometry?.location
      if (!found) return void (screen.notFound = address)
      lastLookedUp = address
      screen.center = { lat: found.lat, lng: found.lng }
    }
    if (screen.center) await findFacilities()
  }

  function findFacilities() {
    keywords = screen.keywords
    return results.load()
  }

  function settled(sight: MapSight, byMember: boolean) {
    rad = radiusOf(sight).toFixed(2)
    screen.center = sight.center
    if (!byMember) return
    searches++
    screen.notFound = ''
    void findFacilities()
  }

  /** A tap on a pin, or with nothing on the map itself. */
  function select(id?: string) {
    const facility = screen.CurrentFacilities?.find(({ Whitelist }) => String(Whitelist.ActivityWhitelistID) === id)
    screen.chosenID = facility?.Whitelist.ActivityWhitelistID
    screen.DealOpen = facility && { facility, full: false }
  }
}

const findPosition = () =>
  new Promise<LatLng>((resolve) =>
    GeoPal.Start(
      (lat, lng) => resolve({ lat, lng }),
      () => resolve(settings.defaultMapCenter),
      false,
    ),
  )

/** Soon after each entry a drag moves the map, and no longer the side menu. */
function leaveDragsToMap() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const giveBack = () => {
    if (!timer) return
    clearTimeout(timer)
    timer = undefined
    sideMenu.draggable = true
  }
  onActivated(() => (timer = setTimeout(() => (sideMenu.draggable = false), 2000)))
  onDeactivated(giveBack)
  // A screen that is no longer kept ends without being hidden first.
  onScopeDispose(giveBack)
}
