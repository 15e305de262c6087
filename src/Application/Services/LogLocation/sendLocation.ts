/*
 * Sends one record of the time, the time zone and the position per run. On the phone GeoPal is
 * asked for the position first, and the record goes without one where location isn't available;
 * elsewhere it goes at once, with neither device nor position.
 */
import { GeoPal } from '#app/Services/Geo/GeoPal'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { dayjs } from '#framework/dates'
import { root } from '#framework/root'
import { locationPermissions } from '#platform/location-permissions'

let locationLogged = false

/** Asks for no permission: where there is none, the record goes without a position. `lasts`: the device is still this member's. */
export async function logLocation(employeeMobileDeviceID: number | undefined, lasts: () => boolean) {
  if (locationLogged) return
  if (!root.isMobileApp) return SendLocation()
  // `lasts` is asked when the answer comes, since the member may have changed during the wait.
  const send = (lat?: number, long?: number) => lasts() && SendLocation(employeeMobileDeviceID, lat, long)
  const available = await locationPermissions
    .isAvailable()
    .catch((error: unknown) => console.log(`Error getting location available: ${String(error)}`))
  if (available) GeoPal.whenIdle(() => GeoPal.Start(send, () => send(), false, true, false))
  else send()
}

function SendLocation(deviceID?: number, lat?: number, long?: number) {
  // Two calls may both have waited for a position; the first to arrive sets the flag, and the
  // other stops here.
  if (locationLogged) return
  locationLogged = true
  // An ID of 0 becomes null, while a latitude or longitude of 0 is kept.
  const record = {
    employeeMobileDeviceID: deviceID || null,
    time: dayjs().format('YYYY-MM-DDTHH:mm:ssZ'),
    tz: Intl.DateTimeFormat().resolvedOptions().timeZone,
    lat: lat ?? null,
    long: long ?? null,
  }
  void requestAside('Location\\LogLocation', record)
}
