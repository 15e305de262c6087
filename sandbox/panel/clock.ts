import type { Simulator } from '#contract/simulator'
import { memory } from './simulator'

/** Lets time pass: the page's clock runs ahead, and the sandbox server follows it. */
export function simulateClock({ answers, on }: Simulator) {
  const Browser = window.Date
  const now = () => Browser.now() + (answers.minutesAhead ?? 0) * 60_000
  window.Date = new Proxy(Browser, {
    construct: (target, given: [], made) => Reflect.construct(target, given.length ? given : [now()], made) as Date,
    get: (target, name) => (name === 'now' ? now : (Reflect.get(target, name) as unknown)),
  })
  on('timePasses', ({ minutes }) => {
    answers.minutesAhead = (answers.minutesAhead ?? 0) + minutes
    memory.write(answers)
  })
}
