import { service } from '#framework/modules'

const longestMask = 15_000

export const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Gives what `work` gives, or fails when that takes too long. */
export function within<Result>(milliseconds: number, work: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const timer = setTimeout(() => reject('No answer'), milliseconds)
    void work.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

/** For work without a sure end, such as a health store's or a call that is sent until it arrives: the mask goes first, the work goes on. */
export function maskedForAWhile<Result>(work: Promise<Result>, message: string) {
  void service('UI').masked(() => within(longestMask, work).catch(() => {}), message)
  return work
}
