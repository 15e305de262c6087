import type { HealthTagRecord } from '#contract/MyHealth'
import { records } from '../tables/records'

/** A tag follows from the answer to one question of "Your Health Profile", and stands in that question's column. */
interface Condition {
  questionID: number
  column: string
  holds(answer: unknown): boolean
}

export interface StoredTag extends HealthTagRecord {
  condition: Condition
}

const between = (questionID: number, column: string) => (least: number, most: number) => ({
  questionID,
  column,
  holds: (answer: unknown) => parseFloat(String(answer)) >= least && parseFloat(String(answer)) <= most,
})
const [tobacco, rested, content] = [between(104, 'Habits'), between(109, 'Habits'), between(110, 'Outlook')]
const likes = (sport: string): Condition => ({
  questionID: 107,
  column: 'Interests',
  holds: (answer) => Array.isArray(answer) && answer.includes(sport),
})

const samples: [id: number, name: string, pillar: string, rank: number, condition: Condition][] = [
  [1, 'Uses tobacco', 'Physical', 1, tobacco(1, 1)],
  [2, 'Tobacco-free', 'Physical', 4, tobacco(0, 0)],
  [3, 'Short of sleep', 'Emotional', 1, rested(0, 2)],
  [4, 'Sleeps unevenly', 'Emotional', 2, rested(3, 3)],
  [5, 'Well rested', 'Emotional', 4, rested(4, 5)],
  [6, 'Under strain', 'Emotional', 1, content(0, 4)],
  [7, 'Getting by', 'Emotional', 2, content(5, 7)],
  [8, 'Content', 'Emotional', 4, content(8, 10)],
  [9, 'Walking', 'Physical', 3, likes('Walking')],
  [10, 'Running', 'Physical', 3, likes('Running')],
  [11, 'Cycling', 'Physical', 3, likes('Cycling')],
  [12, 'Swimming', 'Physical', 3, likes('Swimming')],
  [13, 'Team sports', 'Physical', 3, likes('Team sports')],
  [14, 'Team player', 'Social', 4, likes('Team sports')],
]

export const healthTags = records('HealthTagID', () =>
  samples.map(([HealthTagID, Name, PrimaryPillar, ValueRank, condition]): StoredTag => ({
    HealthTagID,
    Name,
    FriendlyName: Name,
    Description: '',
    PrimaryPillar,
    ValueRank,
    condition,
  })),
)
