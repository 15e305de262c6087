/*
 * Lists the panel's sections, each a function that builds its controls from the simulator.
 * Controls either send an event, which reaches the app's listeners at once, or change the answers
 * and store them in `memory`. A change of the device also reloads the page, while the other
 * answers stored here take effect without that.
 */
import type { SimulatedAnswers, Simulator } from '#contract/simulator'
import { settings } from '#settings'
import { button, choice, section, sender, toggle } from './controls'
import { locationSection } from './location-section'
import { appsSection, healthSection } from './devices'
import { pushesSection } from './pushes'
import { memory } from './simulator'

/**
 * The browser has no device: JSON leaves out the undefined value, so nothing about a device is
 * stored.
 */
const phones: Record<string, SimulatedAnswers['device']> = {
  web: undefined,
  ios: { platform: 'ios', manufacturer: 'Apple', model: 'iPhone15,2', version: '17.5' },
  android: { platform: 'android', manufacturer: 'Google', model: 'Pixel 8', version: '14' },
}

/** What the panel offers, one function a section. A section's answers hold until the browser's tab is closed. */
export const sections: ((simulator: Simulator) => Node)[] = [
  ({ answers }) =>
    section(
      'Device',
      choice('Platform', { web: 'Browser', ios: 'iPhone', android: 'Android' }, answers.device?.platform ?? 'web', (platform) => {
        // Written as a copy; `answers` itself stays as it is until the reload reads the memory
        // again.
        memory.write({ ...answers, device: phones[platform] })
        // The app asks once, when it starts.
        window.location.reload()
      }),
      sender('Information', JSON.stringify(answers.device ?? {}), (text) => {
        // Text that isn't JSON throws here, before anything is stored or reloaded.
        memory.write({ ...answers, device: JSON.parse(text) as SimulatedAnswers['device'] })
        window.location.reload()
      }),
    ),
  ({ send }) =>
    section(
      'Messages',
      sender('Link', `https://${settings.webAppHost}/my-challenges`, (url) => send('urlOpen', { url })),
      sender('Push tap, with data', '{"target":"history"}', (text) =>
        send('pushTap', { actionId: 'tap', notification: { data: JSON.parse(text) as Record<string, unknown> } }),
      ),
    ),
  pushesSection,
  ({ answers, send }) => {
    // Makes the handler for one permission. The answer is changed in place, so the notifications
    // list sees it on its next look. An answer that was never set counts as allowed, because the
    // toggles compare with `false`.
    const allow = (name: 'notifications' | 'files') => (allowed: boolean) => {
      answers[name] = allowed
      memory.write(answers)
    }
    return section(
      'State',
      toggle('App in the background', false, (background) => send(background ? 'pause' : 'resume')),
      toggle('Offline', false, (offline) => send(offline ? 'offline' : 'online')),
      toggle('Notifications allowed', answers.notifications !== false, allow('notifications')),
      toggle('Files allowed', answers.files !== false, allow('files')),
      button('Back button', () => send('backButton')),
    )
  },
  ({ answers, send }) =>
    section(
      'Camera',
      choice(
        'Answers',
        { '': 'Ready', refused: 'Not allowed', photosRefused: 'Photos not allowed', missing: 'Not there' },
        answers.camera ?? '',
        (camera) => {
          // Changed in place and then stored, so whoever holds these answers finds the new one
          // without a reload.
          answers.camera = (camera || undefined) as SimulatedAnswers['camera']
          memory.write(answers)
        },
      ),
      sender('Sees the code', 'KV-RIVERSIDE', (content) => send('barcode', { content })),
    ),
  locationSection,
  appsSection,
  healthSection,
  ({ send }) =>
    section(
      'Time passes',
      ...Object.entries({ '1 min': 1, '20 min': 20, '1 h': 60, '3 h': 180 }).map(([text, minutes]) =>
        button(text, () => send('timePasses', { minutes })),
      ),
    ),
]
