/*
 * Seeds the strategies, each an ordered selection of challenge templates with a description.
 */
import type { ChallengeStrategy } from '#contract/ChallengeStrategies'
import { records } from '../tables/records'

/**
 * The numbers are ChallengeTemplateIDs, which follow the order of the samples in
 * challengeTemplates: [2, 1] is 'Hydration Week' and then 'Walking Month'.
 */
const samples: [Name: string, description: string, templateIDs: number[]][] = [
  ['First Steps', 'Short and gentle challenges for a program that is just starting.', [2, 1]],
  ['A Year in Motion', 'One challenge for each season, each a little harder than the last.', [1, 6, 3, 5]],
  ['Mind and Rest', 'Sleep, breaks and meditation, in turns.', [4]],
]

export const challengeStrategies = records('ChallengeStrategyID', () =>
  samples.map(([Name, description, templateIDs], index): ChallengeStrategy => ({
    ChallengeStrategyID: index + 1,
    Name,
    DescriptionHTML: `<p>${description}</p>`,
    ChallengeStrategyChallenges: templateIDs.map((ChallengeTemplateID) => ({ ChallengeTemplateID, DescriptionHTML: '' })),
  })),
)
