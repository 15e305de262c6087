/*
 * Picks at most one notice for whoever looks at a challenge, and the first case that applies wins.
 * A manager's pending approval comes before a removal, and both come before the explanation of why
 * an onlooker sees the challenge at all. That explanation ends with advice on what to do or wait
 * for, which may be empty.
 */
import { calendarDate } from '#app/Utility/calendarDate'
import type { Challenge } from '#contract/Challenges'
import { dateOf } from '#framework/dates'
import { isBeforeInvitations } from './record'
import { isManager, isSignedInManager } from './rights'

/** What an administrator or the creator must know of a challenge that others don't see. */
export function noticeOf(challenge: Challenge): { kind: 'warning' | 'information'; text: string } | undefined {
  const { Type, Joined, Joinable, NeedsApproval, IsApproved, ChallengeCreator, Creator } = challenge
  if (isManager() && NeedsApproval && !IsApproved) {
    const made = Creator?.Name ? ` was created by ${Creator.Name}${Creator.Email ? ` (${Creator.Email})` : ''} and` : ''
    return { kind: 'warning', text: `This challenge${made} requires review by an administrator. Please approve or reject this challenge.` }
  }
  if (challenge.Removed)
    return { kind: 'warning', text: 'You have been removed from this challenge. Only whoever runs it can let you in again.' }
  // An onlooker neither takes part nor can join, and sees the challenge as the creator of one that
  // needs approval or as a signed-in manager.
  const isOnlooker = !Joined && !Joinable && ((NeedsApproval && ChallengeCreator) || isSignedInManager())
  // Before the invitations go out, even someone who has joined or can join gets the explanation.
  if (!isOnlooker && !isBeforeInvitations(challenge)) return undefined
  // The trim removes the space that is left at the end when there is no advice.
  return {
    kind: 'information',
    text: `You are seeing this ${Type} because you are ${isSignedInManager() ? 'an admin' : 'its creator'}. ${advice(challenge)}`.trim(),
  }
}

function advice(challenge: Challenge) {
  const { Type, NeedsApproval, ChallengeCreator, ServerDate, InviteDate } = challenge
  if (NeedsApproval && ChallengeCreator) return 'This challenge is pending approval from an administrator.'
  // Compared with the server's time, not the device's clock. The approval case above comes first,
  // since inviting oneself is no advice for a challenge that still waits for it.
  if (dateOf(ServerDate).isAfter(InviteDate)) return `Please invite yourself to this ${Type} to be able to participate.`
  return isBeforeInvitations(challenge)
    ? `Participants cannot see this ${Type} until invitations are sent out on ${calendarDate(InviteDate)}.`
    : ''
}
