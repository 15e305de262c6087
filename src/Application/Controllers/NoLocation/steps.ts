/** A step with this text is the button that does it. */
export const openSettings = 'Open App Settings'

export const completeSteps = 'Please complete the following steps, and then tap the button below to try again.'

/**
 * What is shown for one thing to switch on, with the steps in the order in which the member takes
 * them.
 */
export interface Guide {
  heading: string
  intro: string
  steps: string[]
  notes?: string[]
}

/**
 * Begins with the openSettings constant itself, since a step becomes the button only if its text
 * is the same.
 */
const toLocation = [openSettings, "Choose the 'Permissions' option", "Choose the 'Location' option"]

const whyAlways = [
  "We ask that you change your Location setting to 'Always' so that iOS will not stop tracking your location during your attendance, which will lose your credit.",
  'Note that we do not track your location at any other times.',
]

const android: Guide = {
  heading: 'Please enable Location Services',
  intro: completeSteps,
  steps: [...toLocation, 'Select "Allow all the time"', 'If you have not already done so, turn on "Use Precise Location" as well'],
}

/**
 * Heading and intro come from android; steps replaces that whole list and does not add to it.
 */
const ios: Guide = {
  ...android,
  steps: [
    openSettings,
    "Choose the 'Location Services' option",
    "Move the 'Location Services' slider to enable Location Services",
    "Then scroll down and select this app from the list on the 'Privacy' screen",
    "Change the Location setting to 'Always'",
  ],
  notes: whyAlways,
}

/**
 * The first step is worded unlike openSettings, so it stays plain text and gets no button.
 */
const restriction: Guide = {
  heading: 'Permission Access is Restricted',
  intro: completeSteps,
  steps: ['Open the Settings app', 'Select "General"', 'Select "Restrictions"', 'Disable Restrictions on the Kestrova app'],
  notes: whyAlways,
}

const background: Guide = {
  heading: 'Please enable Background Location Services',
  intro: completeSteps,
  steps: [...toLocation, "Select 'Allow all the time'"],
}

const wifi: Guide = {
  heading: 'Please check Wi-Fi is enabled',
  intro: 'It may be already, but this allows us to get a highly accurate location',
  steps: ['Open the Settings app', "Choose the 'Wi-Fi' option", "Move the 'Wi-Fi' slider to enable Wi-Fi"],
  notes: ['You do NOT have to be connected to a network, but simply enabling your Wi-Fi improves location accuracy.'],
}

/**
 * Gives one guide for the main cause and, where Wi-Fi is off, the Wi-Fi guide after it.
 */
export function guidesFor({
  noBackground,
  restricted,
  isAndroid,
  noWifi,
}: Record<'noBackground' | 'restricted' | 'isAndroid' | 'noWifi', boolean>) {
  // The first match wins: with noBackground and restricted both true, only background is given.
  // The platform decides when neither is set, so isAndroid with noWifi gives android, then wifi.
  const first = noBackground ? background : restricted ? restriction : isAndroid ? android : ios
  return noWifi ? [first, wifi] : [first]
}
