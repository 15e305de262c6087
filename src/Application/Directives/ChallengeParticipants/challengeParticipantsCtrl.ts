/*
 * Shows a challenge's teams with their members in a grouped grid, and holds the state of moving
 * one member to another team. The teams are computed from the host's challenge, and a watcher puts
 * their rows into the grid when they change. A move takes two steps: `startMove` keeps the row and
 * loads the teams that it may join, then `move` hands the chosen team to the host's control.
 */
import { computed, reactive, shallowRef, watch } from 'vue'
import type { TeamControl } from '#app/Controllers/Challenges/editing/teamControl'
import type { ShownChallenge } from '#app/Controllers/Challenges/record'
import { tableOf, type TeamGroup } from '#app/Controllers/Challenges/teams'
import { KestrovaTable } from '#app/Services/Grid/Grid/KestrovaTable'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { ChallengeParticipant, ChallengeParticipants } from '#contract/Challenges'

export interface ParticipantsAttributes {
  /** As it is stored, with its participants. */
  challenge: ShownChallenge
  control: TeamControl
}

/** The editor's grid of teams and their members. */
export function challengeParticipantsCtrl(attributes: ParticipantsAttributes) {
  const buttons = { width: 150, minWidth: 150, sortable: false, filter: false } as const
  const { gridOptions } = new KestrovaTable<ChallengeParticipant>(
    'custom',
    [
      {
        colId: 'FullName',
        headerName: 'Teams',
        width: 700,
        cellRenderer: 'groupCell',
        // A group row shows its team's name, read from the first row in it.
        valueGetter: ({ data, place }) => (place.group ? place.leaves[0]!.TeamName : data.FullName),
      },
      // Two teams may bear one name.
      { field: 'ChallengeTeamID', rowGroup: true, hide: true },
      { colId: 'TeamEdit', headerName: 'Team Edit', ...buttons },
      { colId: 'ParticipantEdit', headerName: 'Participant Edit', ...buttons },
    ],
    null,
    {
      pagination: true,
      paginationPageSize: 10,
      rowHeight: 50,
      suppressCellFocus: true,
      defaultColDef: { sortable: true, resizable: true, filter: 'text' },
      getRowStyle: ({ place }) => (place.group ? { fontWeight: 600 } : { background: 'var(--ground)' }),
      noRowsMessage: 'There are no teams yet.',
    },
  )

  /** Teams that are made ahead of the save that brings them about are not among the participants yet. */
  const teams = computed(() => {
    // With `IsTeam` the stored participants already carry their teams. Otherwise each entry of
    // `ChallengeTeams` becomes a row with a `ChildCount` of 0, so that teams without members can
    // be listed.
    const { IsTeam, participants, ChallengeTeams = [] } = attributes.challenge
    if (IsTeam) return participants?.teams
    return tableOf(
      ChallengeTeams.map(({ ChallengeTeamID, Name }) => ({ ChallengeTeamID, TeamName: Name, ChildCount: 0 })),
      true,
    ).teams
  })
  // Runs at once as well, for teams that are already there at setup.
  watch(teams, LoadGrid, { immediate: true })

  const offered = shallowRef<ChallengeParticipants['TeamsJoinable']>()
  const joinable = useLoad('Challenges\\GetJoinableTeamsForParticipant', {
    mask: false,
    quiet: true,
    // Relies on `grid.moved`, so the load may start only after `startMove` has set it.
    params: (): { challengeIDLong: string; challengeTeamMemberID: number } => ({
      challengeIDLong: attributes.challenge.ChallengeIDLong,
      challengeTeamMemberID: grid.moved!.ChallengeTeamMemberID!,
    }),
    show: (teams) => (offered.value = teams),
  })

  const grid = reactive({
    gridOptions,
    displayGrid: computed(() => !!teams.value),
    teamEdit: undefined as TeamGroup | undefined,
    moved: undefined as ChallengeParticipant | undefined,
    selectedTeam: null as number | null,
    /** Nothing while they load. */
    ParticipantTeamsJoinable: computed((): ChallengeParticipants['TeamsJoinable'] => {
      // After a failed load the challenge's own list serves instead. While loading nothing is
      // given, since `offered` may still hold the list for the member before. The present team is
      // left out: of teams 3, 5 and 8, a member of 5 is offered 3 and 8.
      const list = joinable.failed ? (attributes.challenge.TeamsJoinable ?? []) : offered.value
      return joinable.loading ? undefined : list?.filter((team) => team.ChallengeTeamID !== grid.moved?.ChallengeTeamID)
    }),
    // Expects a row whose team is among the loaded `teams`.
    teamOf: ({ ChallengeTeamID }: ChallengeParticipant) => teams.value!.find((team) => team.id === ChallengeTeamID)!,

    startMove(row: ChallengeParticipant): void {
      // Set before the load, whose parameters read `moved`. Clearing `selectedTeam` keeps the last
      // choice from applying to another member.
      Object.assign(grid, { moved: row, selectedTeam: null })
      void joinable.load()
    },

    async move(): Promise<void> {
      // Needs a started move and a chosen team. `moved` is cleared only on success, so after a
      // refusal the member and the choice remain.
      if (await attributes.control.ReassignTeam(grid.moved!.ChallengeTeamMemberID!, grid.selectedTeam!)) grid.moved = undefined
    },
  })
  return grid

  function LoadGrid() {
    // The teams' rows go in as one flat list, which the grid groups again by `ChallengeTeamID`.
    // Without teams the old rows stay, but `displayGrid` is false.
    if (teams.value) gridOptions.setRows(teams.value.flatMap((team) => team.data))
  }
}
