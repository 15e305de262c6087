/*
 * Keeps the member's saved addresses, the one chosen for an order and the form for a new one in a
 * single reactive object. Picking a prediction geocodes it and spreads its parts over the form;
 * saving sends form and place together and then reloads the list. A change of member empties all
 * of it.
 */
import { reactive, watch } from 'vue'
import type { EmployeeAddress, NewAddress, PlacePrediction } from '#contract/MerchMall'
import type { Place } from '#contract/Places'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { root } from '#framework/root'

/** The parts of an address that a place tells; those it lacks are empty. */
export function getAddressFromGeocode({ address_components: components = [] }: Place) {
  const all = (...kinds: string[]) => components.filter(({ types }) => kinds.some((kind) => types.includes(kind)))
  // Where several components match, the last in the place's own order wins, whatever the order of
  // the kinds asked for.
  const last = (...kinds: string[]) => all(...kinds).at(-1)
  // The street joins the number's long name and the route's short name, each followed by a space:
  // `12` and `Elm St` give `12 Elm St ` with the last space kept.
  return {
    street: [last('street_number')?.long_name, ...all('route').map((each) => each.short_name)]
      .filter(Boolean)
      .map((part) => `${part} `)
      .join(''),
    city: last('locality', 'sublocality')?.short_name ?? '',
    state: last('administrative_area_level_1')?.short_name ?? '',
    zip: last('postal_code')?.long_name ?? '',
    country: last('country')?.short_name ?? '',
  }
}

/**
 * An empty place yields all five parts as empty strings, so the form has the same keys before and
 * after a search.
 */
const blank = (): NewAddress => ({ firstName: '', lastName: '', streetRaw: '', street2: '', ...getAddressFromGeocode({}) })

/** Where an order goes: one of the member's saved addresses, to which they can add. */
export function useAddresses() {
  const loader = useLoad('MerchMall\\GetEmployeeAddresses', {
    show(list = []) {
      addresses.employeeAddresses = list
      // The choice is looked up again by its ID, so it points at the fresh record and lapses when
      // the address is gone.
      addresses.orderAddress = list.find(({ EmployeeAddressID }) => EmployeeAddressID === addresses.orderAddress?.EmployeeAddressID)
    },
  })
  // Repeated tries at saving one form share this draft, until `closeForm` renews it for the next
  // address.
  const draft = createDraft()
  const addresses = reactive({
    loader,
    /** Nothing until they are loaded. */
    employeeAddresses: undefined as EmployeeAddress[] | undefined,
    orderAddress: undefined as EmployeeAddress | undefined,
    createNew: false,
    form: blank(),
    /** The place that the form's parts come from; none once its text has been changed. */
    addressGeocode: undefined as Place | undefined,

    GetEmployeeAddresses: loader.load,

    addressChange(address: EmployeeAddress | undefined) {
      addresses.createNew = false
      addresses.orderAddress = address
    },

    newAddress() {
      addresses.createNew = true
      addresses.orderAddress = undefined
    },

    typeStreet(streetRaw: string) {
      // The old place's city or zip must not stay beside a new text, so the parts are emptied with
      // each change.
      Object.assign(addresses.form, { streetRaw }, getAddressFromGeocode({}))
      addresses.addressGeocode = undefined
    },

    async addressSearch({ place_id: placeID, description }: PlacePrediction) {
      const reply = await maskedCall('MerchMall\\GeocodeFromPlaceID', { placeID }, { onFailure: notLoaded })
      if (!reply?.success || !reply.payload) return
      Object.assign(addresses.form, { streetRaw: description }, getAddressFromGeocode(reply.payload))
      addresses.addressGeocode = reply.payload
    },

    async SaveNewAddress() {
      const reply = await maskedCall(
        'MerchMall\\SaveNewEmployeeAddress',
        { address: addresses.form, geocode: addresses.addressGeocode! },
        { draft, findOut: loader.refresh },
      )
      // After a failure the form stays open with its entries, and the draft is kept for the next
      // try.
      if (!reply?.success) return
      // A list without the new address would send the goods to an old one.
      if (!(await loader.load())) addresses.employeeAddresses = undefined
      closeForm()
    },
  })
  // The sync flush empties the state the moment the ID changes, so nothing later in the same tick
  // sees the former member's addresses.
  watch(() => root.RootData?.Individual?.EmployeeID, forget, { flush: 'sync' })
  return addresses

  function forget() {
    Object.assign(addresses, { employeeAddresses: undefined, orderAddress: undefined })
    closeForm()
  }

  function closeForm() {
    draft.renew()
    Object.assign(addresses, { createNew: false, form: blank(), addressGeocode: undefined })
  }
}

export async function AddressAutocomplete(input: string) {
  // A failed or missing reply gives undefined, which a caller can tell from an empty list of
  // predictions.
  const reply = await requestAside('MerchMall\\AddressAutocomplete', { input })
  return reply?.success ? reply.payload?.predictions : undefined
}
