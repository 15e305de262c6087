/*
 * Keeps which services feed which member's record, and turns the service catalogue into the list
 * that one member sees. Connections lie in a map by member, then by service ID; connecting and
 * disconnecting change a member's entry in place, and the catalogue reads the same entry each time
 * it is asked for. The addresses for connecting and disconnecting are worked out on each call,
 * from the way a service logs in and from whether the member is on a phone.
 */
import type { DataChannel, TandrelService } from '#contract/Devices'
import type { Individual } from '#contract/Menu'
import { settings } from '#settings'
import { firstPort } from '../server/ports'
import { remembered } from '../server/state'
import { personByEmail } from './people'
import { forMembers, logInOf, serviceCatalogue, serviceIDs, serviceNamed, type StoredService } from './serviceCatalogue'

/** How the data of one service reach one member's record. */
export interface Connection {
  /** The member has connected the service itself. */
  assigned?: boolean
  channel?: DataChannel
  /** The aggregator still names it, but has lost its log-in. */
  isBroken?: boolean
  /** When its newest data came, in milliseconds. */
  lastData?: number
  GoogleEmail?: string
}

const channelNames = { validic: 'Validic', googlefit: 'Google Fit', samsunghealth: 'Samsung Health', applehealth: 'Apple Health' }
const hoursAgo = (hours: number) => Date.now() - hours * 3_600_000

/** By EmployeeID and the service's ID. */
const connections = remembered(() => {
  const samples: Record<string, Connection> = {
    Fitbit: { assigned: true, lastData: hoursAgo(3) },
    Stridewell: { channel: 'validic', lastData: hoursAgo(40 * 24) },
    'Pace Watch': { channel: 'applehealth', lastData: hoursAgo(50) },
    Trailmark: { channel: 'googlefit', lastData: hoursAgo(6 * 24) },
    'Pulse Strap': { channel: 'samsunghealth', lastData: hoursAgo(9 * 24) },
    'Drift Sleep': { assigned: true },
    Ridgeline: { channel: 'validic', isBroken: true, lastData: hoursAgo(12 * 24) },
  }
  // The samples are written by name but stored by ID, so each name must be in the catalogue, or
  // this fails.
  const byID: Record<number, Connection> = Object.fromEntries(Object.entries(samples).map(([name, each]) => [serviceNamed(name)!.ID, each]))
  return new Map([[personByEmail('devices@example.com')!.EmployeeID, byID]])
})

/**
 * Gives the stored object itself, not a copy, and stores an empty one at the first call. Writing
 * to the result is how the functions below change a connection.
 */
export function connectionsOf({ EmployeeID }: Individual) {
  if (!connections.current.has(EmployeeID)) connections.current.set(EmployeeID, {})
  return connections.current.get(EmployeeID)!
}

/**
 * Replaces the old connection but keeps the time of its newest data, unless `more` brings another.
 * An earlier channel, broken state or Google address is dropped unless `more` names it again.
 */
export function connect(member: Individual, ID: number, more: Connection = {}) {
  const own = connectionsOf(member)
  own[ID] = { lastData: own[ID]?.lastData, assigned: true, ...more }
}

export const disconnect = (member: Individual, ID: number) => void delete connectionsOf(member)[ID]

/** The catalogue as one member sees it. */
export const catalogueFor = (member: Individual, onPhone: boolean): TandrelService[] =>
  serviceCatalogue.current.map((service) => {
    const connection = connectionsOf(member)[service.ID]
    // A service without a connection falls back to the empty object, so its fields come out unset
    // and `assigned` false. A broken connection still shows its channel, but counts as not synced
    // and gets no address for disconnecting. The age of the data is given in negative seconds,
    // -10800 for three hours, and is held at -1 or below, so that data of this very moment don't
    // come out as 0.
    const { assigned = false, channel, isBroken, lastData, GoogleEmail } = connection ?? {}
    return {
      ...forMembers(service),
      assigned,
      synced: !!connection && !isBroken,
      autoSyncingNote: channel && channel !== 'validic' ? `via ${channelNames[channel]}` : undefined,
      ActiveDataAggregator: !!channel,
      ActiveDataChannel: channel,
      ActiveDataChannelName: channel && channelNames[channel],
      ActiveDataSeconds: lastData && Math.min(-1, Math.round((lastData - Date.now()) / 1000)),
      GoogleEmail,
      sync_url: syncAddress(service, onPhone),
      unsync_url: connection && !isBroken ? unsyncAddress(service, member, onPhone) : undefined,
    }
  })

const phoneOrigin = `http://localhost:${firstPort}`
const consoleOrigin = `http://localhost:${firstPort + 1}`
const aggregatorOrigin = `http://${settings.aggregator.connectHost}:${firstPort}`
const returnTo = (page: string) => `redirect_uri=${encodeURIComponent(page)}`

/**
 * Gets no member, so the address is the same for everybody. A service without a log-in has none.
 */
function syncAddress(stored: StoredService, onPhone: boolean) {
  const service = `service=${encodeURIComponent(stored.Name)}`
  const logIn = logInOf(stored)
  if (logIn === 'aggregator')
    return `${aggregatorOrigin}/organizations/auth?${service}&token=${settings.deviceTokenPlaceholder}&format_redirect=json`
  if (!logIn) return undefined
  const page = `${phoneOrigin}/sandbox/services/log-in?${service}&token=USERTOKEN`
  if (onPhone) return `${page}&${returnTo(`${phoneOrigin}/sandbox/services/syncdone`)}`
  // Away from the phone, only Google Fit is given a page to return to.
  return stored.ID === serviceIDs['Google Fit'] ? `${page}&${returnTo(`${consoleOrigin}/deviceconnectconfirmation/success/GF/`)}` : page
}

function unsyncAddress(service: StoredService, { DeviceUserToken }: Individual, onPhone: boolean) {
  const what = `service=${encodeURIComponent(service.Name)}&token=${DeviceUserToken}`
  if (logInOf(service) === 'aggregator') return `${aggregatorOrigin}/organizations/unsync?${what}`
  // The other way round from connecting: here it is the phone that gets no page to return to.
  return `${phoneOrigin}/sandbox/services/unsync?${what}${onPhone ? '' : `&${returnTo(`${consoleOrigin}/devices`)}`}`
}
