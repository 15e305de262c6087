import type { ChallengeStrategy } from '#contract/ChallengeStrategies'
import { records } from '../tables/records'

export const challengeStrategies = records('ChallengeStrategyID', (): ChallengeStrategy[] =>
  [
    ['First Steps', 'Short and gentle challenges for a program that is just starting.'],
    ['A Year in Motion', 'One challenge for each season, each a little harder than the last.'],
    ['Mind and Rest', 'Sleep, breaks and meditation, in turns.'],
  ].map(([Name, description], index) => ({
    ChallengeStrategyID: index + 1,
    Name: Name!,
    DescriptionHTML: `<p>${description}</p>`,
    ChallengeStrategyChallenges: [],
  })),
)
