/*
 * Sorts devices into buckets and holds the texts shown before the settings open or when
 * permissions are restricted. `bucketOf` gives 8 for Android 8.1, 11 for Android 13, 9 for an
 * Android version that can't be read, and 0 for any other platform. The keys of `refusals` must
 * match these buckets; one without an entry, such as 8, yields neither title nor body. The small
 * builders below keep the paragraphs that the texts share in one place.
 */
import type { DeviceInformation } from '#platform/device'

/** Which way a device asks for permissions: 0 for iOS, else Android's major version, with 11 for all from 11 on. */
export const bucketOf = ({ platform, version }: Pick<DeviceInformation, 'platform' | 'version'>) =>
  platform === 'android' ? Math.min(Number.parseInt(version) || 9, 11) : 0

const body = (...paragraphs: string[]) => paragraphs.join(' \n\n')

const privacy = (place: string) =>
  `Your privacy is safe with us: we never track your location except during a check-in. Once you leave the ${place} or complete your check-in, we stop tracking.  ` +
  'Location data is only used for this purpose, and is not shared outside of Kestrova.'

/**
 * Buckets 10 and 11 differ only in `how`, the path through the settings screens. A change to the
 * rest reaches both.
 */
const inBackground = (how: string) => ({
  title: 'Background GPS Permission',
  body: body(
    `The Kestrova app needs access to your background location data to work with check-ins. ${how}`,
    'This setting is the only way our app can track your check-in while your phone screen is off, ' +
      "when you are using another app, or when you've minimized the Kestrova app after checking in.",
    privacy('fitness facility'),
  ),
})

/** Why the settings are about to open, by bucket. Older Androids go there without a word. */
export const refusals: Record<number, { title: string; body: string }> = {
  0: {
    title: 'No Location',
    body: body(
      `In your Settings app, please select "Privacy" and turn on Location Services for the Kestrova App. You can then return to this app and tap 'OK' to continue.`,
      privacy('gym'),
    ),
  },
  9: {
    title: 'Location Permission',
    body: body(
      'The Kestrova app needs access to your location data to work with check-ins. Please select "Allow" on the next screen.',
      privacy('gym'),
    ),
  },
  10: inBackground('Please select "Allow all the time" on the next screen.'),
  11: inBackground('Please go to "Permissions" on the next screen. Select Location from the list, and select "Allow all the time".'),
}

export const restricted = 'All permissions are restricted on your device. We are unable to access your location.'
