/*
 * Pins the wording that `triggerHeading` joins from its channel, people and check labels.
 */
import { expect, test } from 'vitest'
import { triggerHeading } from './Triggers'

const coverage = 'Email to all participants who have coverage ending in the next 3 days'

// The first two rows differ only by a blank, which is stripped before the lookup. In the last,
// `JoinChallenge` and `SomethingNew` have no label and drop out.
test.each([
  ['Email', '', 'ChallengeTeamMember', 'NextDurationGapInRange(0,259200)', coverage],
  ['Email', '', 'ChallengeTeamMember', 'NextDurationGapInRange(0, 259200)', coverage],
  ['Notification', 'TriggerAddActivityNotification', 'ChallengeInvitee', '', 'Mobile notification (actionable) to all invitees'],
  ['JoinChallenge', 'Join', 'ChallengeInvitee', 'SomethingNew', 'invitees'],
])('the heading of %s, %s, %s, %s', (TriggerFunction, TriggerTemplate, TriggerObjectName, TriggerObjectPropertyCheck, heading) => {
  expect(triggerHeading({ TriggerFunction, TriggerTemplate, TriggerObjectName, TriggerObjectPropertyCheck })).toBe(heading)
})
