/** What the simulated phone's owner did on one day, in steps, meters and minutes. */
export interface SampleDay {
  /** Local midnight, in milliseconds. */
  start: number
  /** The same in UTC: what the owner did stays at its moment when the phone travels. */
  date: number
  steps: number
  meters: number
  sleep: number
  run: number
  ride: number
}

/** The same date always has the same figures. Every ninth day the phone lay at home, and some days lack the distance. */
function sampleDay(date: Date): SampleDay {
  const midnight = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())
  const number = midnight / 86_400_000
  const steps = number % 9 ? 4200 + ((number * 7919) % 8300) : 0
  return {
    start: date.getTime(),
    date: midnight,
    steps,
    meters: number % 7 === 3 ? 0 : Math.round(steps * 0.74),
    sleep: number % 4 ? 390 + ((number * 37) % 110) : 0,
    run: number % 5 === 1 ? 25 + (number % 20) : 0,
    ride: number % 11 === 2 ? 50 + (number % 30) : 0,
  }
}

/** Today and the days before it, newest first: more than the app may send. */
export function sampleDays() {
  const now = new Date()
  return Array.from({ length: 130 }, (_, daysAgo) => sampleDay(new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo)))
}
