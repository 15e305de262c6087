/*
 * Checks the rules of the challenge screens: status symbols, wording of periods, visible tabs,
 * calendar buttons, and the paging and limits of teams. Most cases start from one running
 * challenge and override only the fields that matter to them, so a change to that base shifts many
 * expected texts at once. Two tests replace the clock or the time zone and put it back before they
 * assert.
 */
import { describe, expect, test, vi } from 'vitest'
import type { ChallengeParticipant } from '#contract/Challenges'
import { calendarOptions } from './calendar'
import { periodLine, periodPhrase, PlanDateRange } from './phrases'
import { meetsGoal, periodAt, type ShownChallenge } from './record'
import { resultSymbol, timeSymbol, type StatusSymbol } from './status'
import { visibleTabs } from './tabs'
import { areTeamsFull, pageOfPeople, pageOfTeams, sortByName, tableOf, TeamMaxCheck } from './teams'

/**
 * A joined challenge in its midst: it began on January 5, and two and a half days remain until its
 * end. MeetingGoal and the places are left out, so a case must set them to get a result.
 */
const running = (more: Partial<ShownChallenge> = {}): ShownChallenge => ({
  ChallengeID: 1,
  ChallengeIDLong: 'a',
  Type: 'challenge',
  Name: 'Walk',
  Joinable: false,
  Joined: true,
  Completed: false,
  Ongoing: false,
  Competitors: 5,
  InviteDate: '2024-01-01 00:00:00',
  StartDate: '2024-01-05 00:00:00',
  ServerDate: '2024-02-01 12:00:00',
  EndDate: '2024-02-04 00:00:00',
  AfterChallengeSyncMinutes: 60,
  ChallengePlans: [],
  ...more,
})
/**
 * Flattens a symbol to one line: tone, large line with its suffix, small line. A missing tone
 * leaves no gap, and no symbol stays undefined.
 */
const read = (symbol?: StatusSymbol) =>
  symbol && [symbol.tone, `${symbol.large}${symbol.suffix ?? ''}`, symbol.small].filter(Boolean).join(' ')

describe('the status', () => {
  // The end plus 60 minutes is 01:00:00 on February 4. That very second still waits for results,
  // and the next one is final; ConversionAchieved makes them final even before the end. At the
  // exact start the challenge has not started yet, hence "until".
  test.each<[Partial<ShownChallenge>, string]>([
    [{}, '3 days until the end'],
    [{ Type: 'requirement' }, '3 days until the deadline'],
    [{ Type: 'goal', Ongoing: true, EndDate: null }, 'Ongoing Goal'],
    [{ Completed: true, ServerDate: '2024-02-04 01:00:00' }, 'Complete waiting for final results'],
    [{ Completed: true, ServerDate: '2024-02-04 01:00:01' }, 'Complete results are final'],
    [{ Completed: true, ConversionAchieved: true }, 'Complete results are final'],
    [{ Joined: false, Joinable: true, ServerDate: '2024-01-06 00:00:00' }, 'urgent 1 day past the start'],
    [{ ServerDate: '2024-01-05 00:00:00' }, 'less than a minute until the start'],
  ])('in time of %j is "%s"', (more, text) => expect(read(timeSymbol(running(more)))).toBe(text))

  // The cases also fix the order of the checks: a personal challenge wins over a met goal, and a
  // known goal wins over a place. An empty list of bars meets the goal, because every() holds for
  // nothing. Place 12 gets no medal tone, and place 0 gives no symbol.
  test.each<[Partial<ShownChallenge>, string | undefined]>([
    [{ InviteOnly: true, InviteeCount: 1, MeetingGoal: true }, 'Personal Challenge'],
    [{ MeetingGoal: meetsGoal([]), Place: 1 }, 'good On Track to hit the goal'],
    [{ MeetingGoal: false, Type: 'requirement' }, 'urgent Not yet hit the requirement'],
    [{ MeetingGoal: false, Completed: true }, 'urgent Missed the goal'],
    [{ IsTeam: true, Place: 9, TeamPlace: 2 }, 'silver 2nd place'],
    [{ Place: 12 }, '12th place'],
    [{ Place: 0 }, undefined],
    [{ Joined: false, Competitors: 1 }, '1 participant'],
    [{ Joined: false, Type: 'goal' }, undefined],
  ])('of the member in %j is "%s"', (more, text) => expect(read(resultSymbol(running(more)))).toBe(text))
})

test.each([
  [
    '2024-01-05 00:00:00',
    '2024-02-04 00:00:00',
    'Jan 5, 2024 through Feb 3, 2024',
    'Jan 5, 2024 through Feb 3, 2024',
    'Jan 5, 2024 to Feb 3, 2024',
  ],
  ['2024-01-05 09:00:00', '2024-01-06 09:00:00', 'Jan 5, 2024 9:00 am for one day', 'Jan 5, 2024 - Jan 6, 2024', 'Jan 5, 2024 for one day'],
  [
    '2024-01-05 00:00:00',
    '2024-01-09 17:00:00',
    'Jan 5, 2024 to Jan 9, 2024 5:00 pm',
    'Jan 5, 2024 - Jan 9, 2024',
    'Jan 5, 2024 to Jan 9, 2024',
  ],
])('the time from %s to %s in the rules, a menu and a list', (StartDate, EndDate, ...texts) => {
  // An end at midnight belongs to the day before: February 4 at 00:00 reads as February 3. An end
  // at 9:00 am keeps its own day.
  const period = { StartDate, EndDate }
  expect([periodLine(period, true), PlanDateRange(period), periodPhrase(period)]).toEqual(texts)
})

test('in a list a near day has no hour, unless something begins or ends in its midst', () => {
  // The clock stands at a local Thursday evening, so January 5 is last Monday and the midnight
  // that begins January 8 reads as the end of yesterday. In the third case the start has an hour,
  // and then the midnight end is spelled out too, as today at 12:00 AM.
  vi.useFakeTimers({ now: new Date(2026, 0, 8, 23, 0) })
  const phrases = [
    ['05 00:00', '08 00:00'],
    ['05 00:00', '07 17:00'],
    ['05 09:00', '08 00:00'],
  ].map(([from, to]) => periodPhrase({ StartDate: `2026-01-${from}:00`, EndDate: `2026-01-${to}:00` }))
  // Comes before the assertion, so that a failure doesn't leave the fake clock to later tests.
  vi.useRealTimers()
  expect(phrases).toEqual([
    'Last Monday to Yesterday',
    'Last Monday to Yesterday at 5:00 PM',
    'Last Monday at 9:00 AM to Today at 12:00 AM',
  ])
})

test('a period ends with its last day also where the clocks skip that midnight', () => {
  // In this zone September 8, 2024 begins at 01:00, so a local reading of the end never yields
  // midnight. The period must still end with September 7.
  vi.stubEnv('TZ', 'America/Santiago')
  const lines = ['2024-09-01', '2024-09-07'].map((day) =>
    periodLine({ StartDate: `${day} 00:00:00`, EndDate: '2024-09-08 00:00:00' }, true),
  )
  vi.unstubAllEnvs()
  expect(lines).toEqual(['Sep 1, 2024 through Sep 7, 2024', 'Sep 7, 2024 for one day'])
})

test('a moment lies in a period only between its bounds', () => {
  // January, February, and a third period from March on without an end.
  const plans = [['2024-01-01', '2024-02-01'], ['2024-02-01', '2024-03-01'], ['2024-03-01']].map(([StartDate, EndDate]) => ({
    ChallengePlanID: 1,
    PlanID: 1,
    StartDate: StartDate!,
    EndDate,
  }))
  // February 1 at 00:00 is the end of one period and the start of the next, and lies in neither.
  // April 1 gives -1 as well, since a period without an end holds no moment.
  expect(['2024-01-31 12:00:00', '2024-02-01 00:00:00', '2024-02-02', '2024-04-01'].map((moment) => periodAt(plans, moment))).toEqual([
    0, -1, 1, -1,
  ])
})

test('the calendar has month buttons unless start and end lie in one month of one year', () => {
  // The start stays January 5, 2024. January 2025 shares only the month, so the year must be
  // compared too.
  const hasButtons = (EndDate: string | null) => !!calendarOptions(running({ EndDate })).headerToolbar
  expect(['2024-01-20 00:00:00', '2025-01-20 00:00:00', null].map(hasButtons)).toEqual([false, true, true])
})

test('after the start only a captain of all teams keeps their tab; at the very start nobody has a leaderboard', () => {
  const tabs = (more: Partial<ShownChallenge>) =>
    visibleTabs(running({ ShowLeaderboard: true, IsTeam: true, IsAnOrganizer: true, ...more }))
  // The challenge has started and isn't joinable, so only the captain's right can keep the teams
  // tab: 2 covers all teams, 1 does not.
  expect(tabs({ AllowTeamCaptains: 2 })).toEqual(['teams', 'leaderboard'])
  expect(tabs({ AllowTeamCaptains: 1 })).toEqual(['leaderboard'])
  // At the exact start it is neither before the start, which would show the teams, nor after it,
  // which the leaderboard needs.
  expect(tabs({ ServerDate: '2024-01-05 00:00:00' })).toEqual([])
})

describe('teams', () => {
  const row = (ChallengeTeamID: number, TeamName: string, more?: ChallengeParticipant) => ({
    ChallengeTeamID,
    TeamName,
    EmployeeID: ChallengeTeamID,
    ...more,
  })

  test("are told apart by their ids, and the member's own stands first on every page", () => {
    // Eleven other teams, one of which shares the name "k" with the member's own.
    const others = [...'bAdCfEhGjIk'].map((name, index) => row(index + 1, name))
    const { teams } = tableOf([...others, row(20, 'k', { IsCurrentUser: true })], true)
    const names = (page: number) =>
      pageOfTeams(teams, page)
        .items.map((team) => team.value)
        .join('')
    // The own team takes one of ten places, leaving nine for the others: nine on page 1 and two on
    // page 2. Asking for page 3 yields the last page again. Upper and lower case sort alike.
    expect([1, 2, 3].map(names)).toEqual(['kAbCdEfGhI', 'kjk', 'kjk'])
    expect(pageOfTeams(teams, 2).items[0]!.id).toBe(20)
  })

  test('are full only where there is a limit', () => {
    // A row without an EmployeeID stands for a team with nobody in it, so team "a" has 0 of 1
    // members and team "b" has 1 of 1.
    const [empty, single] = tableOf([row(1, 'a', { EmployeeID: null }), row(2, 'b')], true).teams
    expect([empty!, single!].map((team) => TeamMaxCheck(running({ MaxTeamSize: 1 }), team))).toEqual([true, false])
    // With a limit of 3, an empty list of teams counts as full; null and -1 mean no limit.
    expect([3, null, -1].map((MaxTeamSize) => areTeamsFull(running({ IsTeam: true, MaxTeamSize, ChallengeTeams: [] })))).toEqual([
      true,
      false,
      false,
    ])
  })
})

test('people who take part alone stand as they came until they are sorted by name', () => {
  const table = tableOf(
    [...'bdaecfghikj'].map((FullName, index) => ({ FullName, EmployeeID: index + 1 })),
    false,
  )
  const names = () =>
    pageOfPeople(table)
      .items.map((each) => each.FullName)
      .join('')
  // Starts on page 2, where only the eleventh person stands, to show that sorting goes back to
  // page 1.
  table.page = 2
  const shown = [names()]
  for (let press = 0; press < 2; press++) {
    sortByName(table)
    shown.push(names())
  }
  expect(shown).toEqual(['j', 'abcdefghij', 'kjihgfedcb'])
})
