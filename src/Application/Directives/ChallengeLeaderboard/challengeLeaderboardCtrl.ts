/*
 * Fills a read-only grid with a challenge's standings, by person or by team, from its own load or
 * from what the host hands over. Both ways end in the function `show` at the bottom, which sets
 * the unit for the points heading and then the rows. The own load also passes its result to the
 * host through `loaded`. A challenge without standings gets an empty grid and no call.
 */
import { h, watch } from 'vue'
import { hasStandings } from '#app/Controllers/Challenges/record'
import { isMember } from '#app/Controllers/Challenges/rights'
import { KestrovaTable } from '#app/Services/Grid/Grid/KestrovaTable'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { onComeback } from '#app/Services/UIKit/onComeback'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { Challenge, LeaderboardRow, Standings } from '#contract/Challenges'
import { onReturn } from '#framework/lifetime'

export interface LeaderboardProps {
  challenge: Challenge
  gridtype: 'individual' | 'team'
  /** Those of a later load of the host's; they take the place of what is shown. */
  standings?: Standings
}

type Column = ColumnDef<LeaderboardRow>

/** Of the figures: on a phone they leave the names their share. */
const minWidth = 68

/**
 * Rounds to at most the given number of decimals: in US English `inLocale(2)` shows 1234.567 as
 * "1,234.57". Anything but a finite number leaves the cell empty.
 */
const inLocale =
  (maximumFractionDigits: number) =>
  ({ value }: { value: unknown }) =>
    typeof value === 'number' && Number.isFinite(value) ? value.toLocaleString(undefined, { maximumFractionDigits }) : ''

const individualColumns = (points: Column, IsTeam?: boolean): Column[] => [
  IsTeam
    ? { field: 'Place', headerName: '', flex: 1, minWidth: 32, cellRenderer: ({ data }) => h('b', data.Place) }
    : { colId: 'Place', headerName: '', flex: 1, minWidth: 32, cellRenderer: 'leaderboardRenderer' },
  { field: 'FullName', headerName: 'Name', flex: 5, minWidth: 84 },
  { ...points, flex: 3, minWidth: 76, sort: 'desc' },
  { field: 'DailyAverage', headerName: 'Daily Average', wrapHeaderText: true, flex: 3, minWidth, valueFormatter: inLocale(3) },
]

/** Where rows come without their team's id, its place tells namesakes apart. */
const teamOf: Column['valueGetter'] = ({ data }) => data.ChallengeTeamID ?? `${data.TeamPlace} ${data.TeamName}`
/**
 * A group has no record of its own, so it takes the name from its first row.
 */
const nameOfTeam: Column['valueGetter'] = ({ place }) => place.leaves[0]?.TeamName

/**
 * Rows are grouped by the hidden `TeamKey` and not by name, so namesakes stay two teams. The
 * hidden `TeamPlace` is there for the order. Members with 10 and 20 points give their team 30.
 */
const teamColumns = (points: Column): Column[] => [
  {
    colId: 'Team',
    headerName: 'Team Standings',
    wrapHeaderText: true,
    flex: 2,
    minWidth: 120,
    showRowGroup: 'TeamKey',
    valueGetter: nameOfTeam,
    cellRenderer: 'leaderboardRenderer',
  },
  { colId: 'TeamKey', rowGroup: true, hide: true, valueGetter: teamOf },
  { field: 'TeamPlace', headerName: 'Place', hide: true, sort: 'asc' },
  { ...points, flex: 1, minWidth, aggFunc: 'sum' },
  {
    field: 'DailyAverage',
    headerName: 'Daily Average',
    wrapHeaderText: true,
    flex: 1,
    minWidth,
    aggFunc: 'avg',
    valueFormatter: inLocale(2),
  },
]

/** The standings as the server ranks them. They load at each entry; a host that wants fresh ones between makes the element anew, or hands them over. */
export function challengeLeaderboardCtrl(props: LeaderboardProps, loaded: (standings: Standings) => void) {
  // Empty until the first standings arrive; the heading's getter reads it anew at each call.
  let ChallengeBaseUnit = ''
  const points: Column = { field: 'Points', headerValueGetter: () => ChallengeBaseUnit, valueFormatter: inLocale(3) }
  const columns = props.gridtype === 'team' ? teamColumns(points) : individualColumns(points, props.challenge.IsTeam)
  const { gridOptions: ChallengeLeaderboardGrid } = new KestrovaTable('readonlyfrontend', columns, null, {
    noRowsMessage: 'There are no standings yet.',
    // A team with a row that passes `isMember` starts open, and the same test colours that row.
    isGroupOpenByDefault: ({ leaves }) => leaves.some((row) => isMember(row.EmployeeID)),
    getRowStyle: ({ data }) => (isMember(data.EmployeeID) ? { background: '#dff0d8' } : undefined),
  })

  const own = useLoad('Challenges\\ChallengeLeaderboard', {
    mask: false,
    quiet: true,
    params: () => ({ challengeIDLong: props.challenge.ChallengeIDLong, compact: false }),
    // A method's shorthand name isn't in scope in its own body, so the call below reaches the
    // outer `show` and doesn't recurse.
    show(standings) {
      show(standings)
      loaded(standings)
    },
  })
  load()
  onReturn(load)
  // Unlike `load`, this leaves the rows as they are when there are no standings.
  onComeback(() => hasStandings(props.challenge) && own.refresh())
  // The watcher doesn't run at setup, so it takes in only standings that change afterwards.
  watch(
    () => props.standings,
    (standings) => standings && show(standings),
  )
  return { ChallengeLeaderboardGrid, own }

  function load() {
    if (hasStandings(props.challenge)) void own.load()
    else ChallengeLeaderboardGrid.setRows([])
  }

  function show({ BaseUnit, Leaderboard = [] }: Standings) {
    ChallengeBaseUnit = BaseUnit
    // Standings from the host also clear an earlier failure of the own load.
    own.failed = false
    ChallengeLeaderboardGrid.setRows(Leaderboard)
    // The unit is a plain variable that nothing observes, so the grid has to be told to read its
    // heading again.
    ChallengeLeaderboardGrid.api?.refreshHeader()
  }
}
