import type { Individual } from '#contract/Menu'
import { membersOf } from '../data/people'
import { owesPayoutChoice } from '../payouts/accounts'

/** What waits for a member at each state: an area adds the counts of its own records. */
const counts: Record<string, (member: Individual) => number> = {
  'app.rewards': (member) => (owesPayoutChoice(member) ? 1 : 0),
  'app.manage_users': ({ EmployerID }) => membersOf(EmployerID).filter((each) => each.BounceDetected).length,
}

export const countBadge = (stateName: string, count: (member: Individual) => number) => void (counts[stateName] = count)

export const badgesOf = (member: Individual) => Object.fromEntries(Object.entries(counts).map(([state, count]) => [state, count(member)]))
