import { onScopeDispose, reactive } from 'vue'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { may } from '#app/Utility/may'
import { on } from '#framework/events'
import { every } from '#framework/timers'

declare module '#framework/events' {
  interface Events {
    /** A record of the workstation's lists was saved, or a case decided. */
    workstationChanged: []
  }
}

/** What the staff have worked and still have to, by the type of work. The review screens keep it current. */
export const workload = reactive({
  unworkedCounts: {} as Record<string, number>,
  workedCounts: {} as Record<string, number>,
  /** The piece of work at hand, and the whole seconds spent on it. */
  activeWorkload: { type: '', timeTaken: 0 },
})

/** Keeps the menu's numbers current. */
export function followUnworkedCounts() {
  const counts = useLoad('Workstation\\UnworkedCounts', { show: (now) => (workload.unworkedCounts = now) })
  const update = () => void (may('signedIn', 'kestrova-admin-tools') && counts.refresh())
  // The menu stays when its screens are built anew for somebody else.
  for (const event of ['rootDataReady', 'viewAfterEnter', 'workstationChanged'] as const) on(event, update)
}

/** In the set-up of a screen that shows one piece of work: the menu's timer runs as long as it lives. */
export function useActiveWorkload(type: string) {
  const start = Date.now()
  const seconds = () => Math.floor((Date.now() - start) / 1000)
  const active = reactive({ type, timeTaken: 0 })
  workload.activeWorkload = active
  workload.workedCounts[type] ??= 0
  every(1000, () => (active.timeTaken = seconds()))
  onScopeDispose(() => (active.type = ''))
  return { seconds, count: () => void workload.workedCounts[type]!++ }
}

/** How the workstation shows itself; read by its review screens. */
export interface WorkstationSettings {
  ShowCompletedCount: boolean
  ShowTimer: boolean
  ShowOthersAnswerGroups: boolean
}

/** Seconds as minutes and seconds. */
export const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
