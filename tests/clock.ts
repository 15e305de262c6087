/** With `TEST_DAYS_AHEAD=7` it is a week later for everything that runs: the tests, their sandbox servers and the pages. */
export const millisecondsAhead = Number(process.env.TEST_DAYS_AHEAD ?? 0) * 86_400_000

/** Also runs in the page, and so uses nothing from outside. */
export function setAhead(milliseconds: number) {
  const { now } = Date
  Date.now = () => now() + milliseconds
  // A proxy would make each date several times slower.
  globalThis.Date = class extends Date {
    constructor(...given: []) {
      if (given.length) super(...given)
      else super(Date.now())
    }
  } as DateConstructor
}
