/*
 * Shows how far each participant has got with one requirement, which is named by a parameter of
 * the route. A reply fills both the screen's record and the grid with the members inside it.
 * Replies may be reused for a while, so an explicit refresh has to drop the cached one before it
 * loads.
 */
import { shallowReactive } from 'vue'
import { asFlag, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import type { RequirementParticipant, RequirementReport } from '#contract/DetailReports'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { memberColumns } from './memberColumns'
import { useReport } from './useReport'

/** Who has met one requirement. */
export default function ReportsRequirementCtrl() {
  // Read once, when the controller is made; a different requirement needs a new controller.
  const params = { challengeIDLong: stateParams<{ challengeIDLong: string }>().challengeIDLong ?? '' }
  const requirementDetailsGrid = screenGrid<RequirementParticipant>(
    [
      ...memberColumns<RequirementParticipant>(),
      { field: 'IsMet', headerName: 'Met', ...asFlag },
      { field: 'Progress', headerName: 'Progress (%)', ...asNumber },
    ],
    { noRowsMessage: 'Nobody takes part in this requirement.' },
  )

  const report = useReport('Reports\\GetRequirement', {
    cacheSeconds: 300,
    params: () => params,
    show(requirement): void {
      screen.requirement = requirement
      requirementDetailsGrid.setRows(requirement.ChallengeTeamMembersWithTeams)
    },
  })

  const screen = shallowReactive({
    requirement: undefined as RequirementReport | undefined,
    requirementDetailsGrid,
    report,
    getRequirementReport(refresh = false) {
      // Has to name the same endpoint and params as the report, or the cached reply would stay and
      // load could return it again.
      if (refresh) service('UnifyAPI').ClearCachedData('Reports\\GetRequirement', params)
      return report.load()
    },
    back: () => navigation.go('app.reports.requirements'),
  })
  return screen
}
