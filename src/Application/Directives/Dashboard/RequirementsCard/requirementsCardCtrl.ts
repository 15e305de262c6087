/*
 * Loads the list of requirements first, then asks for the progress of each one separately, so the
 * card is ready before every status is known.
 */
import { reactive } from 'vue'
import type { Challenge } from '#contract/Challenges'
import { meetsGoal } from '#app/Controllers/Challenges/record'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useInView } from '#framework/lifetime'
import { root } from '#framework/root'
import { asking, loadCard } from '../loadCard'

/** What the plan requires of the member now, and how each stands. */
export default function requirementsCardCtrl() {
  const card = reactive({ Requirements: undefined as Challenge[] | undefined, isNew: true })
  const isWanted = useInView()
  loadCard('requirements-card', card, {
    'requirements-card-ready': asking('Requirements\\RequirementList', {
      when: () => root.RootData?.Individual?.FeatureSet?.AllowRequirements,
      cacheSeconds: 60,
      show(list) {
        // Remembers the last known status by ID, so that a reload doesn't set every row back to
        // "Not yet hit" until its progress arrives.
        const before = new Map(card.Requirements?.map((each) => [each.ChallengeIDLong, each.MeetingGoal]))
        card.Requirements = list?.Requirements.map((each) => ({ ...each, MeetingGoal: before.get(each.ChallengeIDLong) }))
        // Reads the rows back through the reactive card: a status written to the plain objects
        // would not be drawn.
        card.Requirements?.forEach(addStatus)
      },
    }),
  })
  return card

  async function addStatus(requirement: Challenge) {
    const params = { challengeIDLong: requirement.ChallengeIDLong }
    const reply = await maskedCall('Challenges\\ChallengeProgressBars', params, {
      cacheSeconds: 60,
      mask: false,
      onFailure: false,
      isWanted,
    })
    // A failed reply leaves the earlier status. One that arrives after a reload writes to a row
    // the card no longer holds.
    if (reply?.success && reply.payload) requirement.MeetingGoal = meetsGoal(reply.payload)
  }
}

/**
 * Goal met and still running is "On Track", met and completed "Achieved", completed without it
 * "Missed". A status not yet loaded counts as not met.
 */
export function statusOf({ MeetingGoal, Completed }: Challenge) {
  if (MeetingGoal && !Completed) return { word: 'On Track', rest: 'to hit the requirement' }
  return { word: MeetingGoal ? 'Achieved' : Completed ? 'Missed' : 'Not yet hit', rest: 'the requirement' }
}
