/*
 * Hands the requirement list to `usePhases` and tells it which part of the reply belongs to which
 * phase.
 */
import { usePhases } from '../Challenges/usePhases'

/** What the program asks of the member. */
export default function RequirementsCtrl() {
  return usePhases('Requirements\\RequirementList', {
    cacheSeconds: 60,
    read: (reply) => ({
      active: reply.Requirements,
      upcoming: reply.RequirementsUpcoming,
      completed: reply.RequirementsCompleted,
      serverDate: reply.ServerDate,
    }),
  })
}
