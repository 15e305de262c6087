import { dateUtilities } from '#app/Services/DateUtilities/DateUtilities'
import type { Challenge } from '#contract/Challenges'
import { periodPhrase } from './phrases'
import { isPastSync } from './record'

const { dateTo } = dateUtilities

/** What a list says below the name of a goal or requirement, in each phase. */
export const phaseLines = {
  active: ({ EndDate }: Challenge, now: string) => (EndDate ? `${dateTo(now, EndDate)} until the end` : ''),
  upcoming: ({ StartDate }: Challenge, now: string) => `${dateTo(now, StartDate)} until the start`,
  completed: (challenge: Challenge, now: string) =>
    challenge.ConversionAchieved || (challenge.EndDate && isPastSync({ ...challenge, ServerDate: now }))
      ? periodPhrase(challenge)
      : 'Waiting for final results',
}
