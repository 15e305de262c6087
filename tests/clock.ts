/** With `TEST_DAYS_AHEAD=7` it is a week later for everything that runs: the tests, their sandbox servers and the pages. */
export const millisecondsAhead = Number(process.env.TEST_DAYS_AHEAD ?? 0) * 86_400_000

/** Also runs in the page, and so uses nothing from outside. */
export function setAhead(milliseconds: number) {
  const { now } = Date
  Date.now = () => now() + milliseconds
  globalThis.Date = new Proxy(Date, {
    construct: (target, given: [], made) => Reflect.construct(target, given.length ? given : [Date.now()], made) as Date,
  })
}

if (millisecondsAhead) setAhead(millisecondsAhead)
