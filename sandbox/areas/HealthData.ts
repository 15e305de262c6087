/*
 * Connects a member's phone health store and takes in the steps, sleep and workouts it sends. Both
 * stores go through `save`, which checks the owner and the connection before the store's own
 * format is turned into common readings. `connectStore` must have run first, since it sets the
 * flag that `save` looks for.
 */
import type { HealthDayRow, HealthSample, SamsungEntry, SamsungStepEntry } from '#contract/HealthData'
import type { Individual } from '#contract/Menu'
import { settings } from '#settings'
import { whileOffered } from '../accounts/products'
import { ok, refuse, type Call } from '../server/answers'
import { connect, connectionsOf } from '../data/connections'
import { personByID } from '../data/people'
import { serviceIDs } from '../data/serviceCatalogue'
import { takeReadings, type Reading } from '../activities/healthReadings'
import { individual, realIndividual } from '../server/who'

/**
 * Ties the name of each store to the flag on the member that says it is connected. `Store` is
 * derived from it, so a new store starts here.
 */
const stores = { 'Apple Health': 'IsAppleHealthConnected', 'Samsung Health': 'IsSamsungHealthConnected' } as const
type Store = keyof typeof stores

/** The member whose phone is calling: the person signed in, or the member account of one of our staff. */
function owner(call: Call): Individual | undefined {
  const real = realIndividual(call)!
  const member = personByID(individual(call)!.EmployeeID)!
  // `===` compares the stored records themselves, not their contents. Someone viewing another
  // person's account is turned away, unless that account bears their own full name and belongs to
  // the staff's employer; otherwise their phone's data would land with the wrong person.
  const isOwn = member === real || (member.FullName === real.FullName && member.EmployerID === settings.staffEmployerID)
  return isOwn && member.CanSyncDeviceData ? member : undefined
}

const connectStore =
  (store: Store) =>
  ({ connected }: { connected: boolean }, call: Call) => {
    const member = owner(call)
    // The phone also reports a connection that was declined; that is refused and leaves an
    // existing connection untouched.
    if (!member || !connected) return refuse(`${store} cannot be connected to this account.`)
    // The flag and the connection are set together: `save` tests the first and then relies on the
    // second being there.
    member[stores[store]] = true
    connect(member, serviceIDs[store])
    return ok(undefined)
  }

/**
 * `read` is a function so that the data is parsed after the checks; what a refused phone sent is
 * never parsed.
 */
function save(store: Store, call: Call, params: object, read: () => Reading[]) {
  const member = owner(call)
  // The refusal still carries `updated`, so the caller finds the same field in both cases.
  if (!member?.[stores[store]]) return { ...refuse(`${store} is not connected to this account.`), payload: { updated: false } }
  const { tz, uuid } = params as { tz?: string; uuid?: string }
  const updated = takeReadings(member, store, read(), tz, uuid)
  // Set even if no reading was new, but not if parsing failed, since that throws before this line.
  connectionsOf(member)[serviceIDs[store]]!.lastData = Date.now()
  return ok({ updated }, { UpdateBadgeCount: updated })
}

/**
 * A missing or empty text counts as no entries. Malformed JSON throws, and then none of the lists
 * in the request is taken in.
 */
const list = <Entry>(text: string) => JSON.parse(text || '[]') as Entry[]

/** Rides are called "biking" there and match no type: they are recorded from `cycle`. */
const capitalized = (kind = '') => kind.replace(/^./, (first) => first.toUpperCase())

export const answers = whileOffered('AllowDevices', {
  'Devices\\ConnectAppleHealth': connectStore('Apple Health'),
  'Devices\\ConnectSamsungHealth': connectStore('Samsung Health'),

  'AddActivity\\SaveAppleHealthData': (data, call) =>
    save('Apple Health', call, data, () => {
      // A sample without an end date ends when it starts and so has no duration. The dates arrive
      // as text and become milliseconds, whereas Samsung's times are passed on as they come.
      const span = ({ startDate, endDate = startDate }: HealthSample) => ({ start: Date.parse(startDate), end: Date.parse(endDate) })
      return [
        ...list<HealthDayRow>(data.steps).map(({ startDate, steps }) => ({ kind: 'Steps', start: Date.parse(startDate), steps })),
        ...list<HealthSample>(data.sleep).map((night) => ({ kind: 'Sleep', ...span(night) })),
        ...list<HealthSample>(data.cycle).map((ride) => ({ kind: 'Cycling', ...span(ride), meters: ride.quantity })),
        ...list<HealthSample>(data.workouts).map((workout) => ({
          kind: capitalized(workout.activityType),
          ...span(workout),
          meters: workout.distance,
        })),
      ]
    }),

  'AddActivity\\SaveSamsungHealthData': (data, call) =>
    save('Samsung Health', call, data, () => [
      ...list<SamsungStepEntry>(data.steps).map(({ day_time, count }) => ({ kind: 'Steps', start: day_time, steps: count })),
      ...list<SamsungEntry>(data.sleep).map(({ startTime, endTime }) => ({ kind: 'Sleep', start: startTime, end: endTime })),
      ...list<SamsungEntry>(data.workouts).map((each) => ({
        kind: each.exerciseType,
        start: each.startTime,
        end: each.endTime,
        meters: each.distance,
      })),
    ]),
})
