/*
 * Describes ready-made goals, each with one or more levels of difficulty, and turns them into
 * drafts of challenges. levelDrafts makes one draft for each level, 19 in all, and takes measure,
 * activities and length from the template but target and reward from the level. goalOf supplies
 * the fields that tie a goal to a single member instead: creator, invitee and participant are the
 * same person.
 */
import dayjs from 'dayjs'
import { day } from '../tools/dates'
import { posterUrl } from '../pages/poster'
import type { Measure } from '../challenges/measures'
import type { ChallengeDraft } from './challenges'

/**
 * Read by position. The target is counted in the template's measure. Without a reward the draft's
 * AccomplishValue becomes null: 'First Steps' earns nothing, 'Jogger' earns 5.
 */
type Level = [TierName: string, target: number, reward?: number]

export interface GoalTemplateRecord {
  /**
   * Copied into each draft, which is how a level's challenge can be traced back to its template.
   */
  GoalTemplateID: number
  Category: string
  Name: string
  Description: string
  PhotoURL: string
  /**
   * Also printed after the target in a level's description, as in "Reach 10 miles within 4 weeks",
   * so it has to read well as a plural unit.
   */
  measure: Measure
  /**
   * The drafts of all levels get this same array, not copies of it.
   */
  ActivityTypeIDs: number[]
  /**
   * Shared by all levels: a harder one asks for more in the same time, not for longer.
   */
  weeks: number
  /**
   * Easiest first; the drafts keep this order.
   */
  levels: Level[]
}

const moving = 'Get Moving'
const caring = 'Take Care of Yourself'

export const goalTemplates: GoalTemplateRecord[] = [
  {
    GoalTemplateID: 1,
    Category: moving,
    Name: 'Walk More',
    Description: '<p>The simplest habit there is: <strong>out of the door</strong>, and on.</p>',
    PhotoURL: posterUrl('directions_walk', 200),
    measure: 'miles',
    ActivityTypeIDs: [2],
    weeks: 4,
    levels: [
      ['Stroller', 10, 5],
      ['Walker', 20, 10],
      ['Hiker', 40, 20],
    ],
  },
  {
    GoalTemplateID: 2,
    Category: moving,
    Name: 'Run Your Miles',
    Description: '<p>From the first jog to a marathon in installments.</p>',
    PhotoURL: posterUrl('directions_run', 15),
    measure: 'miles',
    ActivityTypeIDs: [3],
    weeks: 4,
    levels: [
      ['First Steps', 6],
      ['Jogger', 12, 5],
      ['Runner', 26, 12.5],
      ['Racer', 50, 15],
      ['Marathoner', 100, 25],
    ],
  },
  {
    GoalTemplateID: 3,
    Category: moving,
    Name: 'Gym Regular',
    Description: '<p>Showing up is the hard part.</p>',
    PhotoURL: posterUrl('fitness_center', 95),
    measure: 'visits',
    ActivityTypeIDs: [1],
    weeks: 4,
    levels: [
      ['Once a Week', 4, 5],
      ['Twice a Week', 8, 5],
    ],
  },
  {
    GoalTemplateID: 4,
    Category: moving,
    Name: 'Saddle Up',
    Description: '<p>To work, to the lake, or just around the block.</p>',
    PhotoURL: posterUrl('directions_bike', 265),
    measure: 'miles',
    ActivityTypeIDs: [4],
    weeks: 6,
    levels: [
      ['Easy', 30, 5],
      ['Steady', 75, 10],
      ['Strong', 150, 15],
      ['Tireless', 300, 20],
    ],
  },
  {
    GoalTemplateID: 5,
    Category: moving,
    Name: 'Every Step Counts',
    Description: '<p>Let your phone or watch do the counting.</p>',
    PhotoURL: '',
    measure: 'steps',
    ActivityTypeIDs: [5],
    weeks: 2,
    levels: [['100,000 Steps', 100_000]],
  },
  {
    GoalTemplateID: 6,
    Category: caring,
    Name: 'A Quiet Mind',
    Description: '<p>A few minutes a day that belong to <em>you alone</em>.</p>',
    PhotoURL: posterUrl('self_improvement', 170),
    measure: 'minutes',
    ActivityTypeIDs: [6],
    weeks: 3,
    levels: [
      ['Curious', 60],
      ['Committed', 180],
      ['Devoted', 420],
    ],
  },
  {
    GoalTemplateID: 7,
    Category: caring,
    Name: 'Drink Up',
    Description: '<p>Enough water, on most days.</p>',
    PhotoURL: posterUrl('water_drop', 210),
    measure: 'days',
    ActivityTypeIDs: [7],
    weeks: 2,
    levels: [['Ten Days', 10, 3]],
  },
]

/** What makes a goal a member's own. */
export const goalOf = (EmployeeID: number) => ({
  Type: 'goal' as const,
  CreatorID: EmployeeID,
  InviteeIDs: [EmployeeID],
  members: [EmployeeID],
  ShowLeaderboard: false,
  ShowProgressBarChart: true,
  ShowCalendar: true,
})

/** So many days from a first day on. */
function daysFrom(first: string, days: number) {
  // Has the same form as the formatted end date, so that both can be compared as text.
  const StartDate = `${first} 00:00:00`
  // The invitation is dated today even if the first day lies later. Days are added on the
  // calendar, so a change to summer time doesn't move the end away from midnight: 28 days from the
  // 1st end on the 29th at 00:00:00.
  return { InviteDate: `${day(0)} 00:00:00`, StartDate, EndDate: dayjs(StartDate).add(days, 'day').format('YYYY-MM-DD HH:mm:ss') }
}

/** Each level is a goal of no organisation and no member, which our staff edit like any other. */
export const levelDrafts = () =>
  goalTemplates.flatMap(({ GoalTemplateID, Name, measure, ActivityTypeIDs, weeks, levels }) =>
    levels.map(([TierName, Target, AccomplishValue = null]): ChallengeDraft => ({
      Type: 'goal',
      Name: `${Name}: ${TierName}`,
      EmployerID: 0,
      measure,
      ActivityTypeIDs,
      periods: [{ Target }],
      ...daysFrom(day(0), weeks * 7),
      AccomplishValue,
      AfterChallengeSyncMinutes: 3 * 24 * 60,
      ShowRules: true,
      GoalTemplateID,
      GoalTemplateChallenge: {
        TierName,
        DescriptionHTML: `<p>Reach <strong>${Target.toLocaleString('en-US')} ${measure}</strong> within ${weeks} weeks.</p>`,
      },
    })),
  )
