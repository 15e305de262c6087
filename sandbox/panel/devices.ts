/*
 * Gives the simulated phone its other apps, health stores and Google account, and the panel the
 * sections that change them. Both sides share the simulator's answers: simulateApps fills in what
 * is missing and hands the object to the health stores, while the sections write each change into
 * it and save it through memory.
 */
import type { SimulatedPlugin } from '#contract/plugins'
import type { SimulatedAnswers, Simulator } from '#contract/simulator'
import { launcherAddresses, phoneApps, type PhoneApp } from '../data/phoneApps'
import { choice, element, section, toggle } from './controls'
import { appleHealth, samsungHealth } from './health-stores'
import { memory } from './simulator'

/** The phone's other apps, its health stores and its Google account. */
export function simulateApps(simulator: Simulator) {
  const { answers } = simulator
  // Fills in the usual apps only when there is no list yet. An empty list, with every app removed,
  // is kept.
  answers.installedApps ??= launcherAddresses('Google Fit', 'Samsung Health', 'Fitbit', 'Pace Watch')
  simulator.plugins = { GoogleSignIn: googleSignIn, HealthKit: appleHealth(answers), HealthPlugin: samsungHealth(answers) }
  simulator.on('appLaunched', ({ address }) => {
    const done = element(
      'form',
      { method: 'dialog' },
      element('p', {}, `The phone would now open ${address}`),
      element('button', { value: 'yes' }, 'OK'),
    )
    show(element('dialog', { className: 'message-box' }, done))
  })
}

function show(dialog: HTMLDialogElement) {
  // A closed dialog would otherwise stay in the document, and each showing adds another.
  dialog.addEventListener('close', () => dialog.remove())
  document.body.append(dialog)
  // Has to follow the append: showModal throws for a dialog that is not in the document.
  dialog.showModal()
}

const googleSignIn: SimulatedPlugin = {
  signOut: async () => undefined,
  getSigningCertificateFingerprint: async () => '5A:4D:B0:C5:17:E2:9F:03:6B:88:D1:42:7C:A9:30:EE:15:64:CB:21',
  signIn: () =>
    new Promise((resolve, reject) => {
      const frame = element('iframe', { src: '/sandbox/google/sign-in', title: 'Sign in with Google' })
      const dialog = element('dialog', { className: 'in-app-browser' }, frame)
      // Other windows and frames can send messages too, so only one from this frame closes the
      // dialog, with the code as its return value.
      const receive = ({ source, data }: MessageEvent<{ serverAuthCode: string }>) =>
        source === frame.contentWindow && dialog.close(data.serverAuthCode)
      window.addEventListener('message', receive)
      // Success and cancelling both end here. Closing with Escape leaves the return value empty,
      // which rejects the promise; the listener on the window is removed either way.
      dialog.addEventListener('close', () => {
        window.removeEventListener('message', receive)
        if (dialog.returnValue) resolve({ serverAuthCode: dialog.returnValue })
        else reject(new Error('The sign-in was cancelled.'))
      })
      show(dialog)
    }),
}

export function appsSection({ answers, send }: Simulator) {
  const installed = (name: PhoneApp) => {
    const addresses = launcherAddresses(name)
    // An app can have several addresses, but they are added and removed together, so the first one
    // tells for all.
    return toggle(name, answers.installedApps!.includes(addresses[0]!), (isInstalled) => {
      // The app's addresses are taken out before they are added, so none is listed twice.
      answers.installedApps = [...answers.installedApps!.filter((each) => !addresses.includes(each)), ...(isInstalled ? addresses : [])]
      memory.write(answers)
      // Who installs an app leaves ours and comes back.
      send('pause')
      send('resume')
    })
  }
  return section('Apps', ...(Object.keys(phoneApps) as PhoneApp[]).map(installed))
}

const moods = {
  '': 'With samples',
  late: 'Late',
  empty: 'With nothing',
  refused: 'Not allowed',
  failing: 'With errors',
  silent: 'Never',
  missing: 'Not there',
}

export const healthSection = ({ answers }: Simulator) =>
  section(
    'Health store',
    choice('Answers', moods, answers.health ?? '', (health) => {
      // The empty key, "With samples", is stored as undefined, the same as when nothing was ever
      // chosen.
      answers.health = (health || undefined) as SimulatedAnswers['health']
      memory.write(answers)
    }),
  )
