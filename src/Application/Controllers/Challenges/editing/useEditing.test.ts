/*
 * Checks that settling a save carries a colleague's new value over to a condition with the same ID
 * on another activity.
 */
import { expect, test } from 'vitest'
import type { EditedChallenge } from '#contract/ChallengeEditing'
import { settle } from './useEditing'

test('a condition that is linked to another activity keeps what a colleague has made of it', () => {
  const entry = (PlanActivityTypeID: number, ConditionGroupingID: number | string, Value: number) => ({
    PlanActivityTypeID,
    ConditionGroupings: [{ ConditionGroupingID, PlanActivityTypeID, ConditionID: 7, Condition: { ConditionID: 7, Value } }],
  })
  const challenge = (...IPATs: object[]) =>
    ({ ChallengePlans: [{ ChallengePlanID: 1, IncentivePlan: { PlanID: 1, IPATs } }] }) as unknown as EditedChallenge
  // The edit linked activity 1 to condition 7 while its value was 10. The stored challenge has 20
  // by now and the loaded one had 10, so the new link must take 20 too.
  const merged = challenge(entry(1, 'g1a2b3', 10), entry(2, 102, 20))
  expect(settle(merged, challenge(entry(2, 102, 20)), challenge(entry(2, 102, 10)))).toMatchObject(
    challenge(entry(1, 'g1a2b3', 20), entry(2, 102, 20)),
  )
})
