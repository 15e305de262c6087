import { checkinState, isRunning } from '#app/Services/Geo/checkinState'
import { service } from '#framework/modules'

const keys = ['CheckinActivity', 'CheckinLatitude', 'CheckinLongitude', 'CheckinAccuracy', 'CheckinStarttime']

/** Makes the device forget the member's check-in. An end that the server has yet to confirm is still told. */
export async function dropCheckin() {
  const { CheckinActivity, CheckinAction } = await checkinState().read()
  const runs = isRunning(CheckinActivity) && !CheckinAction
  // By its id the recovery would bring a running one back, without its place and its start.
  await service('MobileStorage').removeMulti(runs ? [...keys, 'CheckinActivityID'] : keys)
  if (runs && CheckinActivity?.IsGeoLocated) void service('GeoTracker').Stop()
  service('PageServ').CheckinHeaderIcon()
}
