/*
 * Checks which templates and strategies can be saved, and what an administrator then sees of a
 * template's challenge. The tests send their requests through `ask` on state that is reset before
 * each, and `change` edits template 1 as staff.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ChallengeTemplateItem } from '#contract/ChallengeTemplates'
import { ask } from '../server/ask'
import { challenges } from '../data/challenges'
import { resetAll } from '../server/state'

beforeEach(resetAll)

const change = (fields: Partial<ChallengeTemplateItem>) =>
  ask('staff', 'Workstation\\SaveChallengeTemplate', { record: { ChallengeTemplateID: 1, ...fields } as ChallengeTemplateItem })

test('a template names a known challenge and unit', async () => {
  expect((await change({ ChallengeID: 999_999 })).message).toMatch(/no challenge/)
  expect((await change({ BaseUnitID: 999 })).message).toMatch(/no base unit/)
})

test('a template shows nothing of those who take part in its challenge', async () => {
  // It must have both teams and members, or the empty list and the zeros expected below would
  // prove nothing.
  const running = challenges.current.find(({ teams, members }) => teams.length && members.length)!
  await change({ ChallengeID: running.ChallengeID })
  const { Templates } = (await ask('admin@larkspur.test', 'Challenges\\ChallengeTemplates', {})).payload!
  const opened = (await ask('admin@larkspur.test', 'Challenges\\ChallengeSingle', { challengeIDLong: running.ChallengeIDLong })).payload!
  for (const shown of [Templates.find(({ ChallengeTemplateID }) => ChallengeTemplateID === 1)!.Challenge, opened.Challenge])
    expect(shown).toMatchObject({ Name: running.Name, ChallengeTeams: [], Competitors: 0, InviteeCount: 0 })
})

test('a strategy keeps a deleted template, but takes none up, nor one twice or without a challenge', async () => {
  await change({ IsDeleted: true })
  const takes = async (ChallengeStrategyID: number, ...ids: number[]) => {
    const ChallengeStrategyChallenges = ids.map((ChallengeTemplateID) => ({ ChallengeTemplateID }))
    return (
      await ask('staff', 'Workstation\\SaveChallengeStrategy', { record: { ChallengeStrategyID, Name: 'A', ChallengeStrategyChallenges } })
    ).success
  }
  // Strategy 1 already holds the deleted template 1 and may keep it, while strategy 3 may not take
  // it up. Then 4 twice fails as a duplicate, and 7 for want of a challenge.
  expect([await takes(1, 1, 3), await takes(3, 1), await takes(3, 4, 4), await takes(3, 7)]).toEqual([true, false, false, false])
})
