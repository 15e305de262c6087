import { service } from '#framework/modules'

const outOfAreaTime = 120_000
const armingDelay = 2000
const restoreMargin = 200
const keys = { outOfAreaTimeBombActivityID: 'string', outOfAreaTimeBombStamp: 'string', outOfAreaTimeBombDuration: 'string' } as const

/** The storage reports its own failures, and the timer runs without it. */
const reported = () => undefined

/**
 * The time that a member may spend outside the area. It stands in the member's store, and so outlives the app; once
 * `isOwn` says no, the store is somebody else's. `runOut` gets the duration at which the member was first seen outside.
 */
export function createTimeBomb(activityID: number, isOwn: () => boolean, runOut: (duration: number) => void) {
  const storage = service('MobileStorage')
  let armed: { stamp: number; duration: number } | undefined
  let arming: typeof armed
  let timer: ReturnType<typeof setTimeout> | undefined
  let rests = 0

  function arm(stamp: number, duration: number) {
    clearTimeout(timer)
    armed = { stamp, duration }
    timer = setTimeout(() => runOut(duration), stamp - Date.now())
  }

  function SetTimeBomb(stamp: number, duration: number) {
    arm(stamp, duration)
    const entries = { outOfAreaTimeBombActivityID: activityID, outOfAreaTimeBombStamp: stamp, outOfAreaTimeBombDuration: duration }
    for (const [name, value] of Object.entries(entries)) storage.set(name, value).catch(reported)
  }

  function rest() {
    clearTimeout(timer)
    armed = arming = undefined
    rests++
  }

  return {
    seenOutside(duration: number) {
      if (armed || arming) return
      const { stamp } = (arming = { stamp: Date.now() + armingDelay + outOfAreaTime, duration })
      timer = setTimeout(() => SetTimeBomb(stamp, duration), armingDelay)
    },

    /** Timers sleep with the phone: the next position may be the first to find that the time is up. */
    overdue() {
      const due = armed ?? arming
      return due && Date.now() >= due.stamp ? due : undefined
    },

    /** Leaves what is stored to the next run. */
    rest,

    disarm() {
      if (armed && isOwn()) storage.removeMulti(Object.keys(keys)).catch(reported)
      rest()
    },

    async RestoreTimeBomb() {
      const before = rests
      const stored = await storage.getMulti(keys).catch(reported)
      if (!stored || before !== rests || Object.values(stored).some((value) => value == null)) return
      if (Number(stored.outOfAreaTimeBombActivityID) !== activityID) return
      const [stamp, duration] = [Number(stored.outOfAreaTimeBombStamp), Number(stored.outOfAreaTimeBombDuration)]
      arm(stamp, duration)
      if (stamp - Date.now() < restoreMargin) runOut(duration)
    },
  }
}
