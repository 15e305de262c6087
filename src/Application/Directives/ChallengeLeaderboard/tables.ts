import { capitalizeFirstLetter } from '#app/Utility/texts'
import type { LeaderboardRow } from '#contract/Challenges'

/** What the two plain tables of a leaderboard are given. */
export interface LeaderboardTableProps {
  challenge: {
    ChallengeID: number
    /** What one point is, as "step". */
    PlanUnit: string
    LeaderboardTrimmed?: boolean
  }
  /** Nothing shows until they are there. */
  rows?: LeaderboardRow[]
}

export const pointsHeading = ({ PlanUnit }: LeaderboardTableProps['challenge']) => capitalizeFirstLetter(`${PlanUnit}s`)

export interface RankedTeam {
  key: number
  /** Its first row, which holds the team's own figures like every other. */
  first: LeaderboardRow
  members: LeaderboardRow[]
}

/** By place; teams that share one stay apart. */
export function teamsByPlace(rows: LeaderboardRow[]): RankedTeam[] {
  const teams = new Map<number, LeaderboardRow[]>()
  for (const row of rows) {
    const key = (row.TeamPlace ?? 0) * 100_000_000 + (row.ChallengeTeamID ?? 0)
    teams.set(key, [...(teams.get(key) ?? []), row])
  }
  return [...teams].sort(([one], [other]) => one - other).map(([key, members]) => ({ key, first: members[0]!, members }))
}
