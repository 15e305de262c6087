import { markRaw } from 'vue'
import type { Challenge, ChallengeParticipant } from '#contract/Challenges'
import { pageOf } from '#app/Utility/pages'

const rowsPerPage = 10
const { compare } = new Intl.Collator(undefined, { sensitivity: 'accent', numeric: true })

/** One team with its rows; what holds for the team stands in each of them. */
export interface TeamGroup {
  id: number
  /** Its name. */
  value: string
  data: [ChallengeParticipant, ...ChallengeParticipant[]]
}

/** The join panel and the tab show the same table, on the same page. */
export interface ParticipantsTable {
  rows: ChallengeParticipant[]
  /** By name; none where everybody takes part alone. */
  teams: TeamGroup[]
  page: number
  /** By name; until it is picked, people stand as the server lists them. */
  order?: 'ascending' | 'descending'
}

/** The lists may hold thousands, and nothing in them changes: Vue needn't follow them. */
export const tableOf = (
  rows: ChallengeParticipant[],
  IsTeam: boolean,
  { page = 1, order }: Partial<ParticipantsTable> = {},
): ParticipantsTable => ({ rows: markRaw(rows), teams: markRaw(IsTeam ? teamsOf(rows) : []), page, order })

function teamsOf(rows: ChallengeParticipant[]) {
  const teams = new Map<number, TeamGroup>()
  for (const row of rows) {
    const id = row.ChallengeTeamID ?? 0
    if (teams.has(id)) teams.get(id)!.data.push(row)
    else teams.set(id, { id, value: row.TeamName ?? '', data: [row] })
  }
  return [...teams.values()].sort((one, other) => compare(one.value, other.value))
}

export function sortByName(table: ParticipantsTable) {
  table.order = table.order === 'ascending' ? 'descending' : 'ascending'
  table.page = 1
}

/** Those who take part alone. */
export function pageOfPeople({ rows, page, order }: ParticipantsTable) {
  const direction = order === 'descending' ? -1 : 1
  const sorted = order ? rows.toSorted((one, other) => direction * compare(one.FullName ?? '', other.FullName ?? '')) : rows
  return pageOf(sorted, page, rowsPerPage)
}

/** The member's own team stands first on every page. */
export function pageOfTeams(teams: TeamGroup[], asked: number) {
  const own = teams.filter(({ data }) => IsCurrentUserInTeam(data))
  const others = pageOf(
    teams.filter((team) => !own.includes(team)),
    asked,
    rowsPerPage - own.length,
  )
  return { ...others, items: [...own, ...others.items] }
}

export const IsCurrentUserInTeam = (rows: ChallengeParticipant[]) => rows.some((row) => row.IsCurrentUser)

export const membersOf = ({ data }: TeamGroup) => (data[0].EmployeeID ? data : [])

/** There is room in the team. */
export const TeamMaxCheck = ({ MaxTeamSize }: Challenge, team: TeamGroup) =>
  !MaxTeamSize || MaxTeamSize < 1 || membersOf(team).length < MaxTeamSize

export const areTeamsFull = ({ IsTeam, MaxTeamSize, ChallengeTeams = [] }: Challenge) =>
  !!IsTeam && !!MaxTeamSize && MaxTeamSize > 0 && ChallengeTeams.every((team) => team.ChallengeTeamMembers.length >= MaxTeamSize)

export const isTeamName = (name = '') => name.trim().length >= 1 && name.trim().length <= 100
