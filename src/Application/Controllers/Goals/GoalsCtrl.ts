/*
 * Renames the lists of the goal reply to the phases that usePhases works with, and derives two
 * flags from their lengths.
 */
import { computed, reactive } from 'vue'
import { root } from '#framework/root'
import { usePhases } from '../Challenges/usePhases'

/** The member's own goals. */
export default function GoalsCtrl() {
  const list = usePhases('Goals\\GoalList', {
    read: (reply) => ({
      active: reply.Goals,
      upcoming: reply.GoalsUpcoming,
      completed: reply.GoalsCompleted,
      serverDate: reply.ServerDate,
    }),
  })
  // Stays undefined without phases, so neither flag is set early. Two active and one upcoming goal
  // make 3, which reaches a limit of 3.
  const held = computed(() => list.phases && list.phases.active.length + list.phases.upcoming.length)
  return reactive({
    list,
    noGoals: computed(() => held.value === 0 && !list.phases?.completed.length),
    isAtLimit: computed(
      () => held.value !== undefined && held.value >= (root.RootData?.Individual?.FeatureSet?.MaxAllowedActiveGoals ?? Infinity),
    ),
  })
}
