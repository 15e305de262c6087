import { reactive } from 'vue'

/** What the staff have worked and still have to, by the type of work. The review screens keep it current. */
export const workload = reactive({
  unworkedCounts: {} as Record<string, number>,
  workedCounts: {} as Record<string, number>,
  /** The piece of work at hand, and the whole seconds spent on it. */
  activeWorkload: { type: '', timeTaken: 0 },
})

/** How the workstation shows itself; read by its review screens. */
export interface WorkstationSettings {
  ShowCompletedCount: boolean
  ShowTimer: boolean
  ShowOthersAnswerGroups: boolean
}

/** Seconds as minutes and seconds. */
export const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
