/*
 * Drafts the sandbox's challenges, goals and requirements, with dates counted from today so that
 * each stays in its phase whenever the sandbox is started. The helper challenge fills in the
 * defaults, and each group function passes it a span of days, a way of counting, a target and
 * whatever differs. sampleChallenges joins the groups into one list. Other data finds some of
 * these by name: challengeMessages looks for 'Spring Miles', and challengeTemplates for the names
 * in ofTemplates, so a new name has to be changed there as well.
 */
import { captainsChange, teamCreation } from '#contract/Challenges'
import { day } from '../tools/dates'
import type { ChallengeDraft } from './challenges'
import { crowd } from './crowd'
import { goalOf, levelDrafts } from './goalTemplates'
import { personByEmail, regulars } from './people'

/**
 * Negative numbers lie in the past: -1 is the start of yesterday, 0 that of today.
 */
const midnight = (fromToday: number) => `${day(fromToday)} 00:00:00`
/**
 * Throws for an address that belongs to nobody, so the people have to exist before the samples are
 * drafted.
 */
const idOf = (email: string) => personByEmail(email)!.EmployeeID
/** So many colleagues, from the one with this number on. */
const colleagues = (from: number, count: number) => Array.from({ length: count }, (_, index) => 201 + from + index)

/**
 * The two fields belong together and are spread into a draft as one, so that a measure comes with
 * activities that it can count.
 */
type Counting = Pick<ChallengeDraft, 'measure' | 'ActivityTypeIDs'>
const bySteps: Counting = { measure: 'steps', ActivityTypeIDs: [5] }
/**
 * Several samples narrow this to one activity by spreading it and replacing the list, as 'Winter
 * Walk' does with 2 and 'Harvest Ride' with 4.
 */
const byMiles: Counting = { measure: 'miles', ActivityTypeIDs: [2, 3, 4] }
const byVisits: Counting = { measure: 'visits', ActivityTypeIDs: [1] }
const byMinutes: Counting = { measure: 'minutes', ActivityTypeIDs: [6] }
const byDays = (...ActivityTypeIDs: number[]): Counting => ({ measure: 'days', ActivityTypeIDs })
/**
 * One activity, counted in times. The target need not be 1: 'Bike to Work Week' asks for 3.
 */
const once = (typeID: number): Counting => ({ measure: 'times', ActivityTypeIDs: [typeID] })

/** From and until so many days from today. */
type Days = [start: number, end?: number]

/**
 * Invitations go out 7 days before the start, or 7 days ago if the start is still ahead: a start
 * of -20 gives -27, and a start of 6 gives -7. Without an end, EndDate is null. Target makes a
 * single period; a draft that passes its own periods replaces that one, which is why those pass 0.
 * IsTeam follows from teams being given, even an empty list. As more is spread last, it can
 * overrule any default, including the dates.
 */
const challenge = (
  Name: string,
  [start, end]: Days,
  counting: Counting,
  Target: number,
  more: Partial<ChallengeDraft> = {},
): ChallengeDraft => ({
  Type: 'challenge',
  Name,
  EmployerID: 1,
  ...counting,
  periods: [{ Target }],
  InviteDate: midnight(Math.min(start, 0) - 7),
  StartDate: midnight(start),
  EndDate: end === undefined ? null : midnight(end),
  JoinMinutesPastStart: -1,
  AfterChallengeSyncMinutes: 3 * 24 * 60,
  ShowRules: true,
  ShowLeaderboard: true,
  IsTeam: !!more.teams,
  AllowTeamCreation: teamCreation.byAdmin,
  AllowTeamCaptains: captainsChange.noTeam,
  MaxTeamSize: null,
  ...more,
})

/** Each phase, each way to make teams, and each way to count. */
export const sampleChallenges = (): ChallengeDraft[] => [
  ...running(),
  ...coming(),
  ...over(),
  ...goals(),
  ...requirements(),
  ...large(),
  ...levelDrafts(),
  ...toEdit(),
  ...ofTemplates(),
]

/**
 * Each of these started before today, and ends after today or has no end.
 */
function running() {
  const maya = idOf('member@example.com')
  // 'Spring Miles' has two periods, the second from day -10 to day 20, so its 90 miles are three a
  // day. The teams of 'Step It Up' must not overlap: colleagues(3, 4) are 204 to 207, and
  // colleagues(7, 5) go on from 208 to 212, which fills 'Loaf Story' up to MaxTeamSize. 'Depot
  // Dash' is for employer 2, so its member comes from there.
  return [
    challenge('Spring Miles', [-20, 20], byMiles, 0, {
      periods: [
        { Target: 15, PlanHTML: '<h3>The warm-up</h3><p>Ten days to find your shoes. Every mile on foot or by bike counts.</p>' },
        { Target: 90, StartDate: midnight(-10), PlanHTML: '<h3>The long stretch</h3><p>Three miles a day will get you there.</p>' },
      ],
      members: [maya, ...colleagues(0, 14)],
      ShowProgressBarChart: true,
      ShowCalendar: true,
      EnableChat: true,
      HeaderHTML: '<p>You are in! Walk, run or ride: <strong>every mile counts</strong>.</p>',
      InvitationHTML: '<p>Walk, run or ride with your colleagues. It is not too late to join.</p>',
      PrizeHTML: '<p>A <strong>$100 voucher</strong> from the bike shop for the first three.</p>',
    }),
    challenge('Step It Up', [-12, 16], bySteps, 60_000, {
      teams: [
        { Name: 'Kingfishers', members: [maya, ...colleagues(0, 3)] },
        { Name: 'Night Shift', members: colleagues(3, 4) },
        { Name: 'Loaf Story', members: colleagues(7, 5) },
        { Name: 'Dock Nine', members: colleagues(12, 3) },
      ],
      AllowTeamCreation: teamCreation.byAnyone,
      AllowTeamCaptains: captainsChange.allTeams,
      MaxTeamSize: 5,
      EnableChat: true,
      HeaderHTML: '<p>Four weeks, and the team with the most steps wins.</p>',
      PrizeHTML: '<p>Lunch on the house for the winning team.</p>',
    }),
    challenge('Quiet Minutes', [-5, 25], byMinutes, 120, {
      members: colleagues(4, 13),
      ShowProgressBarChart: true,
      ShowCalendar: true,
      InvitationHTML: '<p>A few quiet minutes a day, for a month. <strong>Two hours in all</strong> is the goal.</p>',
      HeaderHTML: '<p>Breathe in, breathe out, report it.</p>',
    }),
    challenge('Eight Glasses', [-40], byDays(7), 30, {
      members: [maya, ...colleagues(10, 6)],
      ShowCalendar: true,
      HeaderHTML: '<p>Each day with enough water is a point.</p>',
    }),
    challenge('Early Birds', [-8, 22], byVisits, 8, { members: colleagues(2, 6), JoinMinutesPastStart: 0, BasedOnTemplateID: 1 }),
    challenge('My Own Pace', [-3, 11], byDays(2, 3, 6), 6, {
      InviteeIDs: [maya],
      CreatorID: maya,
      members: [maya],
      ShowLeaderboard: false,
      ShowProgressBarChart: true,
    }),
    challenge('Depot Dash', [-6, 24], bySteps, 50_000, {
      EmployerID: 2,
      members: [idOf('ssodetails@harbortransit.test')],
      ShowProgressBarChart: true,
    }),
  ]
}

/**
 * None has started, yet the default has sent the invitations a week ago; 'Summit Month' sets its
 * own InviteDate, 16 days ahead, to be one that is not announced. The teams cover the edges of
 * MaxTeamSize: 'Bakery' is full with three, and 'Newcomers' is empty. 'Stairs, not Elevators'
 * still waits for approval.
 */
const coming = () => [
  challenge('Gym Rally', [6, 34], byVisits, 10, {
    teams: [
      { Name: 'Bakery', members: colleagues(0, 3) },
      { Name: 'Front Office', members: colleagues(3, 2) },
      { Name: 'Warehouse', Tags: ['Warehouse'], members: colleagues(6, 1) },
      { Name: 'Newcomers', members: [] },
    ],
    MaxTeamSize: 3,
    AllowTeamCaptains: captainsChange.ownTeam,
    EnableChat: true,
    InvitationHTML: '<p>Pick a team of three, and meet at the gym.</p>',
  }),
  challenge('Walk and Talk', [9, 23], byMiles, 20, {
    teams: [
      { Name: 'Chatterboxes', members: colleagues(8, 3) },
      { Name: 'Slow Lane', members: colleagues(11, 2) },
    ],
    AllowTeamCreation: teamCreation.byAnyone,
    AllowTeamCaptains: captainsChange.ownTeam,
    InvitationHTML: '<p>Take your meetings outside. Join a team, or start your own.</p>',
  }),
  challenge('Lucky Draw Relay', [14, 21], bySteps, 40_000, {
    teams: [
      { Name: 'Team 1', members: colleagues(0, 4) },
      { Name: 'Team 2', members: colleagues(4, 2) },
    ],
    AllowTeamCreation: teamCreation.randomly,
    MaxTeamSize: 4,
    InvitationHTML: '<p>We draw the teams: a week with colleagues you may not know yet.</p>',
  }),
  challenge('Ten-Day Streak', [3, 13], byDays(1, 2, 3, 4, 5, 6), 10, {
    members: [idOf('member@example.com'), ...colleagues(5, 4)],
    ShowProgressBarChart: true,
  }),
  challenge('Summit Month', [30, 60], byMiles, 80, { InviteDate: midnight(16) }),
  challenge('Stairs, not Elevators', [10, 24], bySteps, 70_000, {
    CreatorID: idOf('ada.winter@example.com'),
    NeedsApproval: true,
    IsApproved: false,
    InvitationHTML: '<p>Two weeks without the elevator.</p>',
  }),
]

function over() {
  const members = [idOf('member@example.com'), ...colleagues(0, 9)]
  // The first ended yesterday, within the three days of AfterChallengeSyncMinutes, and the second
  // 30 days ago, well past them. Keep one on each side of that limit.
  return [
    challenge('Harvest Ride', [-29, -1], { ...byMiles, ActivityTypeIDs: [4] }, 20, { members, ShowProgressBarChart: true }),
    challenge('Winter Walk', [-90, -30], { ...byMiles, ActivityTypeIDs: [2] }, 30, { members }),
  ]
}

/** Those of member@example.com, and as many as health@example.com may have. */
function goals() {
  // What is common to this person's goals. Fields such as AccomplishValue have to follow the
  // spread, or those of goalOf could replace them.
  const own = goalOf(idOf('member@example.com'))
  // Both goals at the limit are unfinished: one runs from day -2 to 12, the other starts in 7
  // days.
  const atLimit = goalOf(idOf('health@example.com'))
  return [
    challenge('Walk 20 Miles', [-9, 19], { ...byMiles, ActivityTypeIDs: [2] }, 20, { ...own, AccomplishValue: 10, GoalTemplateID: 1 }),
    challenge('Meditate for Two Hours', [4, 32], byMinutes, 120, own),
    challenge('Two Gym Visits', [-40, -12], byVisits, 2, { ...own, AccomplishValue: 7.5 }),
    challenge('Run a Marathon in a Month', [-44, -16], { ...byMiles, ActivityTypeIDs: [3] }, 26.2, own),
    challenge('Meditate Daily', [-2, 12], byMinutes, 600, atLimit),
    challenge('Back to the Gym', [7, 35], byVisits, 8, atLimit),
  ]
}

/** Those of everybody at Brightwater. */
function requirements() {
  const members = regulars.current.filter((each) => each.EmployerID === 1).map((each) => each.EmployeeID)
  // Without as const, Type would widen to string and no longer fit a ChallengeDraft.
  const ofAll = { Type: 'requirement' as const, members, ShowLeaderboard: false }
  // The spans cover requirements that are running, ahead, over and without an end. 'Join a Gym'
  // puts its members after ofAll, so that 209 to 220 replace the whole staff.
  return [
    challenge('Annual Physical', [-120, 45], once(8), 1, {
      ...ofAll,
      HeaderHTML: '<p>See your doctor once a year to unlock your rewards.</p>',
    }),
    challenge('Be Active on 20 Days', [-14, 46], byDays(1, 2, 3, 4), 20, { ...ofAll, ShowProgressBarChart: true }),
    challenge('Tobacco-Free Pledge', [-120, 45], once(11), 1, ofAll),
    challenge('Visit the Health Fair', [20, 50], once(13), 1, ofAll),
    challenge('Bike to Work Week', [-42, -35], once(12), 3, ofAll),
    challenge('Join a Gym', [-60], once(10), 1, { ...ofAll, members: colleagues(8, 12) }),
  ]
}

/** Those of crowd@example.com: whatever shows them must be as quick as with a handful. */
function large() {
  const own = idOf('crowd@example.com')
  // The person who looks at it counts towards the size, so 20 means one and 19 of the crowd.
  const alone = (size: number) => ({
    InviteeIDs: [own, ...crowd(size - 1)],
    members: [own, ...crowd(size - 1)],
    ShowProgressBarChart: true,
  })
  const everybody = [own, ...crowd(2999)]
  const teams = Array.from({ length: 300 }, (_, index) => ({
    Name: `Line ${300 - index}`,
    members: everybody.slice(index * 10, index * 10 + 10),
  }))
  return [
    challenge('Twenty Walk', [-10, 20], bySteps, 90_000, alone(20)),
    challenge('Two Thousand Walk', [-10, 20], bySteps, 90_000, alone(2000)),
    challenge('All Plants Cup', [-10, 20], bySteps, 90_000, { InviteeIDs: everybody, teams, AllowTeamCaptains: captainsChange.allTeams }),
  ]
}

/** For administrators and a few colleagues: one made from a template, one with two teams of one name, and one to run again. */
function toEdit() {
  // These are 213 to 220. The members below are taken from the same range, so that whoever has
  // joined was also invited.
  const InviteeIDs = colleagues(12, 8)
  // The two teams called 'The Champions' have different members, so code that looks a team up by
  // name alone would mix them up.
  return [
    challenge('Riverside Walks', [12, 42], { ...byMiles, ActivityTypeIDs: [2] }, 40, {
      InviteeIDs,
      members: colleagues(12, 2),
      BasedOnTemplateID: 1,
      ShowSystemEventsUX: true,
    }),
    challenge('Office Olympics', [5, 19], byVisits, 4, {
      InviteeIDs,
      teams: [
        { Name: 'The Champions', members: colleagues(12, 2) },
        { Name: 'The Champions', members: colleagues(14, 2) },
        { Name: 'Late Entries', members: [] },
      ],
      AllowTeamCaptains: captainsChange.ownTeam,
    }),
    challenge('Lakeside Relay', [-34, -20], byMiles, 15, {
      InviteeIDs,
      teams: [
        { Name: 'Herons', members: colleagues(12, 3) },
        { Name: 'Otters', members: colleagues(15, 3) },
      ],
    }),
  ]
}

/** The templates' own challenges, which belong to no organisation. */
function ofTemplates() {
  // EmployerID 0 is how challengeTemplates tells these from an organisation's challenge of the
  // same name.
  const own = { EmployerID: 0, InviteDate: midnight(7), ShowProgressBarChart: true, EnableChat: true }
  // Periods that follow each other from day 9 on: every(7, 3, 10) starts them on days 9, 16 and
  // 23. No period gets an end here, so days times count should match the challenge's span, as 3
  // times 28 does for days 9 to 93.
  const every = (days: number, count: number, Target: number) =>
    Array.from({ length: count }, (_, index) => ({ Target, StartDate: midnight(9 + index * days) }))
  // In the order of activities 2, 3 and 4, because the same index picks both the heading and the
  // activity.
  const legs = ['On foot', 'At a run', 'In the saddle']
  // Where periods are passed, the 0 before them is a target that goes unused. 'Gym Partners' has
  // the one period that is not editable.
  return [
    challenge('Walking Month', [9, 39], { ...byMiles, ActivityTypeIDs: [2] }, 40, {
      ...own,
      PrizeHTML: '<p>A picnic hamper for whoever walks the farthest.</p>',
    }),
    challenge('Hydration Week', [9, 16], byDays(7), 6, own),
    challenge('Three-Sport Tour', [9, 30], byMiles, 0, {
      ...own,
      IsTeam: true,
      AllowTeamCreation: teamCreation.byAnyone,
      periods: every(7, 3, 10).map((period, index) => ({ ...period, ActivityTypeIDs: [2 + index], PlanHTML: `<h3>${legs[index]}</h3>` })),
    }),
    challenge('Twelve Calm Weeks', [9, 93], byMinutes, 0, { ...own, periods: every(7, 12, 45) }),
    challenge('Season of Steps', [9, 93], bySteps, 0, { ...own, periods: every(28, 3, 150_000) }),
    challenge('Gym Partners', [9, 23], byVisits, 0, { ...own, periods: [{ Target: 4, IsEditable: false }] }),
  ]
}
