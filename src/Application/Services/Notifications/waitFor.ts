import { after } from '#framework/timers'

/** Completes once `isThere`, looked at now and then every so many milliseconds, without a limit. */
export function waitFor(isThere: () => unknown, milliseconds: number): Promise<void> {
  return new Promise((resolve) => {
    const look = () => void (isThere() ? resolve() : after(milliseconds, look))
    look()
  })
}
