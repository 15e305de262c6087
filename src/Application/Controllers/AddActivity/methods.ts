/*
 * Works out the ways in which an activity can be recorded, from the flags of its plan entries.
 * `methodsOf` pairs the ways with their conditions and keeps those whose condition holds, and
 * `methodsFor` joins the results of several entries without repeating a way. Rights and registered
 * states are read at the time of the call, so the result can change between calls.
 */
import type { IPAT } from '#contract/AddActivity'
import { utility } from '#app/Utility'
import { pictures } from '#app/Utility/addresses'
import { uniqueBy } from '#app/Utility/lists'
import { root } from '#framework/root'
import { isState } from '#framework/states'
import { mayReportForOthers } from './rights'

/** A way to record an activity. */
export interface ActivityMethodEntry {
  Name: string
  ImageUrl: string
  AutoSyncing: boolean
  ActivityMethod: 'device' | 'geo' | 'qr' | 'doc' | 'report' | 'adminreport' | 'kestrovaadminreport'
  HelpID: string
  HelpExtra: Record<string, unknown>
}

const isPhone = Environment.purpose === 'mobile'
export const appQRCodeID = 29

/**
 * `more` is spread last, so it replaces the defaults, as `AutoSyncing` does for devices.
 */
const method = (
  ActivityMethod: ActivityMethodEntry['ActivityMethod'],
  Name: string,
  picture: string,
  help: string,
  more: Partial<ActivityMethodEntry> = {},
): ActivityMethodEntry => ({
  Name,
  ImageUrl: `${pictures}/${picture}.png`,
  AutoSyncing: false,
  ActivityMethod,
  HelpID: `addactivity-${help}`,
  HelpExtra: {},
  ...more,
})

export const uploadName = (document: string) => `Upload ${utility.IndefiniteArticle(document)} ${utility.TitleCase(document)}`

function methodsOf(ipat: IPAT) {
  // Conditions may be any value and count by their truthiness. The order here is the order within
  // one entry's result.
  const offered: [condition: unknown, method: ActivityMethodEntry][] = [
    [
      ipat.AllowDeviceReportActivity && isState('app.devices'),
      method('device', 'Sync a Fitness Tracker / App', 'devices', 'appsdevices', { AutoSyncing: !!ipat.AutoSyncing }),
    ],
    [ipat.AllowGeoLocateActivity, method('geo', 'Use my Current Location', 'location', 'geolocation')],
    [ipat.AllowQRCodeActivity, method('qr', 'Scan a QR code', 'qr', 'qr', { HelpExtra: { AppQRCodeID: appQRCodeID } })],
    [ipat.AllowDocUploadActivity, method('doc', uploadName(ipat.DocName ?? ''), 'upload', 'doc')],
    [ipat.AllowSelfReportedActivity, method('report', 'Manually Report It', 'manual', 'selfreport')],
  ]
  // The phone gets neither way of reporting for others. The two share a picture and a help page
  // but differ in `ActivityMethod`, so `methodsFor` keeps both for someone who has both rights.
  if (!isPhone) {
    offered.push(
      [
        ipat.AllowAdminReportedActivity && mayReportForOthers(),
        method('adminreport', 'Admin Report It for Others', 'admin', 'adminreport'),
      ],
      [root.ShowKestrovaAdminTools, method('kestrovaadminreport', 'Kestrova Admin Report It', 'admin', 'adminreport')],
    )
  }
  return offered.filter(([condition]) => condition).map(([, method]) => method)
}

/** Each way that one of the entries allows, in the order in which they first appear. */
export const methodsFor = (ipats: IPAT[]) => uniqueBy(ipats.flatMap(methodsOf), ({ ActivityMethod }) => ActivityMethod)
