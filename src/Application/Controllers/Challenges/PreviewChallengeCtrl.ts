/*
 * Previews a template's challenge with two tabs, rules and teams. The shared controller loads the
 * record by the template's ID instead of the address's, while the grid and a separate count ask
 * for the members.
 */
import { reactive, toRef } from 'vue'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { ChallengeTemplate } from '#contract/ChallengeEditing'
import { CommonChallengeCtrl } from './CommonChallengeCtrl'
import { followTabs, tabList } from './tabs'

/** A template's challenge as members would see it. Nothing is loaded beside the record but the grid's rows. */
export function PreviewChallengeCtrl({ ChallengeIDLong, Challenge }: ChallengeTemplate) {
  // The key must be there although it is undefined: spread over the defaults, it switches off the
  // roster request. Left out, the default hook would stay.
  const common = CommonChallengeCtrl({ LoadParticipants: undefined }, { previewed: ChallengeIDLong })
  const { rules, teams } = tabList(() => common.challenge)
  const ParticipantsGrid = readonlyGrid(
    'CRUD\\ChallengeMembersWithTeam',
    [
      { field: 'FullName', headerName: 'Name' },
      { field: 'Name', headerName: 'Team Name', hide: !Challenge?.IsTeam },
    ],
    { params: { ChallengeIDLong }, noRowsMessage: 'Nobody takes part yet.' },
  )

  const preview = reactive({
    challenge: toRef(common, 'challenge'),
    challengeFail: toRef(common, 'challengeFail'),
    challengeSingle: common.challengeSingle,
    ParticipantsGrid,
    CompetitorsCount: undefined as number | undefined,
    active: 0,
    singleTab: false,
    tablist: { rules: rules!, teams: teams! },
  })
  // The grid asks for its rows only once its tab is open.
  const count: Load = useLoad('CRUD\\ChallengeMembersWithTeam', {
    mask: false,
    quiet: true,
    // One row is enough, because only `total` is read from the reply. Without a `total` the count
    // stays undefined.
    params: () => ({ ChallengeIDLong, offset: 0, limit: 1, rowGroups: [], groupKeys: [] }),
    show: (rows) => (preview.CompetitorsCount = 'total' in rows ? rows.total : undefined),
  })
  void count.load()
  followTabs(preview)
  return preview
}
