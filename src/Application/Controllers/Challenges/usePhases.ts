import { computed, reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { onComeback } from '#app/Services/UIKit/onComeback'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { Challenge } from '#contract/Challenges'
import type { PayloadOf } from '#contract/endpoints'
import { stateParams } from '#framework/screens'

/** A member's goals or requirements, as the server has sorted them. */
export interface Phases {
  active: Challenge[]
  upcoming: Challenge[]
  completed: Challenge[]
  serverDate: string
}

export type PhaseList = ReturnType<typeof usePhases>

/** The list of goals or of requirements. It loads at each entry of its screen, and starts with the completed ones put away. */
export function usePhases<Name extends 'Goals\\GoalList' | 'Requirements\\RequirementList'>(
  endpoint: Name,
  { cacheSeconds, read }: { cacheSeconds?: number; read(payload: Partial<PayloadOf<Name>>): Partial<Phases> },
) {
  const { completed: startsOpen = false } = stateParams<{ completed: boolean }>()
  const loader: Load = useLoad(endpoint, { errorScreen: true, cacheSeconds, show: (payload) => payload && show(read(payload)) })

  const list = reactive({
    /** Nothing until the first reply. */
    phases: undefined as Phases | undefined,
    showCompleted: startsOpen,
    showCompletedLink: computed((): boolean => !list.showCompleted && !!list.phases?.completed.length),
    hasFailed: computed((): boolean => loader.failed && !list.phases),
    load: () => void loader.load(),
  })
  onContext(list.load)
  onComeback(loader.refresh)
  return list

  function show({ active = [], upcoming = [], completed = [], serverDate = '' }: Partial<Phases>) {
    list.phases = { active, upcoming, completed, serverDate }
    list.showCompleted = startsOpen || !active.length
  }
}
