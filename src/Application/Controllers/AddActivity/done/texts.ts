import type { EmpActivity } from '#contract/AddActivity'

export const underReview = "We'll review this activity within 72 hours and credit your account if it qualifies"

/** How a timed check-in ended. `unconfirmed`: the server has not said yet whether it accepts the code. */
export type Ending = 'inArea' | 'outOfArea' | 'outOfTime' | 'unconfirmed'

/** What the done screen says of an end, and whether the stay earned credit. */
export interface Closing {
  kind: Ending
  title: string
  note: string
  earns: boolean
}

export function closingWords(kind: Ending, longEnough: boolean, { IsManualActivity }: EmpActivity): Closing {
  const earns = longEnough && (kind === 'inArea' || kind === 'outOfArea')
  const [title, note] = words(kind, longEnough)
  return { kind, title, note: earns && IsManualActivity ? underReview : note, earns }
}

function words(kind: Ending, longEnough: boolean): [title: string, note: string] {
  switch (kind) {
    case 'unconfirmed':
      return ["It looks like you're done!", '']
    case 'outOfTime':
      return ['Out of Time!', "You didn't scan a QR Code to finish your activity"]
    case 'outOfArea':
      return ["Looks like you're done!", longEnough ? "Don't worry you still earned credit" : "You didn't stay long enough to earn credit"]
    case 'inArea':
      return longEnough ? ['Way to go!', 'You got credit'] : ['Not long enough!', 'To earn credit for this activity stay longer next time']
  }
}

/** "30 minutes": how long one must stay. */
export function stayTime(seconds: number) {
  const minutes = Math.round(seconds / 60)
  return `${minutes} minute${minutes === 1 ? '' : 's'}`
}

const twoDigits = (number: number) => String(Math.floor(number)).padStart(2, '0')

/** "59:59", and "01:00:05" from an hour on. */
export function readout(milliseconds: number) {
  const seconds = Math.floor(milliseconds / 1000)
  const parts = [seconds / 3600, (seconds % 3600) / 60, seconds % 60].map(twoDigits)
  return (seconds < 3600 ? parts.slice(1) : parts).join(':')
}

/** How far the hour has turned on the dial: a degree in ten seconds, and at the full hour the whole way. */
export const turned = (milliseconds: number) => Math.max(1, milliseconds / 10_000) % 360 || 360
