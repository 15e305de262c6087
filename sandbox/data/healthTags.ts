/*
 * Fills a table of health tags, each with a criterion in text form that refers to a numbered
 * question and the answer it must have.
 */
import type { HealthTagRecord } from '#contract/MyHealth'
import { records } from '../tables/records'

/**
 * The ranges for questions 109 and 110 neither overlap nor leave a gap between whole numbers: 4, 5
 * and 8 for question 110 each fit exactly one tag. "Team sports" fits two, under different
 * pillars.
 */
const samples: [name: string, pillar: string, rank: number, criteria: string][] = [
  ['Uses tobacco', 'Physical', 1, 'question.104 = 1'],
  ['Tobacco-free', 'Physical', 4, 'question.104 = 0'],
  ['Short of sleep', 'Emotional', 1, 'question.109 <= 2'],
  ['Sleeps unevenly', 'Emotional', 2, 'question.109 = 3'],
  ['Well rested', 'Emotional', 4, 'question.109 >= 4'],
  ['Under strain', 'Emotional', 1, 'question.110 <= 4'],
  ['Getting by', 'Emotional', 2, 'question.110 >= 5 and question.110 <= 7'],
  ['Content', 'Emotional', 4, 'question.110 >= 8'],
  ['Walking', 'Physical', 3, 'question.107 = "Walking"'],
  ['Running', 'Physical', 3, 'question.107 = "Running"'],
  ['Cycling', 'Physical', 3, 'question.107 = "Cycling"'],
  ['Swimming', 'Physical', 3, 'question.107 = "Swimming"'],
  ['Team sports', 'Physical', 3, 'question.107 = "Team sports"'],
  ['Team player', 'Social', 4, 'question.107 = "Team sports"'],
]

/**
 * Ids follow the position in the list, so a sample put in the middle renumbers those after it.
 */
export const healthTags = records('HealthTagID', () =>
  samples.map(([Name, PrimaryPillar, ValueRank, Criteria], index): HealthTagRecord => ({
    HealthTagID: index + 1,
    Name,
    FriendlyName: Name,
    Description: '',
    PrimaryPillar,
    ValueRank,
    Criteria,
  })),
)
