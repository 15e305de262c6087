/*
 * Draws the controls for the phone's place, its permissions and its location failures. They show
 * what `answers.location` holds and send each change as a `locationChanges` event; the listener in
 * `simulateLocation` merges it into that same object and stores it. The Android version goes
 * another way: it is written to `memory` directly, and the page reloads.
 */
import type { PermissionStatus, SimulatedLocation } from '#contract/deviceLocation'
import type { Simulator } from '#contract/simulator'
import { button, choice, element, section, toggle } from './controls'
import { atRiversideGym } from './location'
import { memory } from './simulator'

/**
 * The labels are also the keys by which a choice is looked up. A value is either a position or a
 * word that the simulated `getCurrentPosition` treats apart: 'noSignal' fails, 'browser' asks the
 * real one.
 */
const places: Record<string, SimulatedLocation['place']> = {
  'At the Riverside Gym': atRiversideGym,
  'Across its street': { latitude: 45.5238, longitude: -122.671, accuracy: 20 },
  'At Northside Climbing': { latitude: 45.5604, longitude: -122.6745, accuracy: 25 },
  'At home, far from any gym': { latitude: 45.4815, longitude: -122.5862, accuracy: 30 },
  'Indoors, with a poor signal': { ...atRiversideGym, accuracy: 900 },
  'Without a signal': 'noSignal',
  'Where this browser is': 'browser',
}

const statuses: Record<PermissionStatus, string> = {
  notRequested: 'Not asked',
  granted: 'Allowed all the time',
  grantedWhenInUse: 'Allowed while in use',
  deniedOnce: 'Refused once',
  denied: 'Refused',
  deniedAlways: 'Refused for good',
  restricted: 'Restricted',
  other: 'Something else',
}

/**
 * The named keys are methods of `LocationPermissions`; the one chosen here rejects when the app
 * calls it.
 */
const failures = {
  '': 'Nothing',
  isAvailable: 'Is it available?',
  status: 'The status',
  request: 'A request',
  wifiIsOn: 'Is Wi-Fi on?',
  openSettings: 'Opening the settings',
}

export function locationSection({ answers, send }: Simulator) {
  // `simulateLocation` has put this object there before the panel is drawn. It is changed in
  // place, so `state` stays current.
  const state = answers.location!
  const change = (changes: SimulatedLocation) => send('locationChanges', changes)
  // `usual` is shown as long as nothing is stored, and stores nothing itself. It has to agree with
  // the fallbacks in `permissions`, or the panel shows another answer than the app gets.
  const status = (label: string, name: 'status' | 'preciseStatus' | 'whenInUse' | 'always' | 'precise', usual: PermissionStatus) =>
    choice(label, statuses, state[name] ?? usual, (chosen) => change({ [name]: chosen }))
  const names = Object.keys(places)
  // Compared as JSON because a place read back from the session storage is a copy, not the same
  // object. An unset or unlisted place shows the first name, the gym, which is also where the
  // phone is by default.
  const place = names.find((name) => JSON.stringify(places[name]) === JSON.stringify(state.place)) ?? names[0]!

  // The app's requests change the permissions, so these are drawn anew each time that they are looked at.
  const details = element('details', {}, element('summary', {}, 'Permissions'))
  // The summary is put back as the first child, since `replaceChildren` removes whatever it isn't
  // given.
  details.ontoggle = () =>
    details.replaceChildren(
      details.firstChild!,
      status('Location', 'status', 'notRequested'),
      status('Precise location', 'preciseStatus', 'notRequested'),
      status('Asked for "while in use"', 'whenInUse', 'grantedWhenInUse'),
      status('Asked for "all the time"', 'always', 'granted'),
      status('Asked for "precise"', 'precise', 'granted'),
      choice('What fails', failures, state.fails ?? '', (fails) => change({ fails: (fails || undefined) as SimulatedLocation['fails'] })),
      toggle('Location services on', !state.servicesOff, (on) => change({ servicesOff: !on })),
      toggle('Wi-Fi on', !state.wifiOff, (on) => change({ wifiOff: !on })),
    )

  const androidVersion = choice(
    'Android version',
    { 8: '8', 9: '9', 10: '10', 13: '13', 14: '14' },
    answers.device?.version ?? '',
    (version) => {
      // Spread over the present device, so its platform and model stay.
      memory.write({ ...answers, device: { ...answers.device, version } })
      window.location.reload()
    },
  )
  const content = [
    choice('The phone is', Object.fromEntries(names.map((name) => [name, name])), place, (name) => change({ place: places[name] })),
    ...(answers.device?.platform === 'android' ? [androidVersion] : []),
    details,
    button('Close the app', () => window.location.assign('/sandbox/closed')),
  ]
  // `openSettings` finds the section by this id and scrolls to it.
  return Object.assign(section('Location', ...content), { id: 'location' })
}
