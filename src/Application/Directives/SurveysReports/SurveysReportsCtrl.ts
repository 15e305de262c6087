/*
 * Holds the state of a screen that shows either a grid of surveys or the charts of one survey, as
 * `showGrid` says. `open` and `loadMore` go through `load`, which notes in `wanted` what is asked
 * for; the answer's `show` then writes it to `panel`. Charts come page by page and add up while
 * the same survey stays open.
 */
import { shallowReactive } from 'vue'
import { useReport } from '#app/Controllers/Reports/useReport'
import { asButtons, asDay, asFlag, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import { notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { SurveyDetails, SurveyListKind, SurveyReport, SurveyReportRow } from '#contract/SurveyReports'
import { onReturn } from '#framework/lifetime'

/** An organisation's surveys of one kind, and the results of the one that is opened. */
export default function SurveysReportsCtrl(kind: SurveyListKind) {
  const surveysReportGrid = screenGrid<SurveyReportRow>([
    { colId: 'Details', ...asButtons, width: 100, minWidth: 100 },
    { field: 'Name', minWidth: 210 },
    { field: 'StartDate', headerName: 'Start', ...asDay, sort: 'desc' },
    { field: 'EndDate', headerName: 'End', ...asDay },
    { field: 'UniqueRespondents', headerName: 'Respondents', ...asNumber },
    { field: 'InviteeCount', headerName: 'Eligible', ...asNumber },
    { field: 'SubmissionCount', headerName: 'Responses', ...asNumber },
    { field: 'IsRecurring', headerName: 'Recurring', ...asFlag },
  ])
  const list = useReport('Reports\\GetSurveys', { params: () => ({ kind }), show: (surveys) => surveysReportGrid.setRows(surveys) })
  // The kind is the screen's, no choice that somebody could change.
  list.refusalsStand = false

  // One load serves opening and paging, so that a late page never lands in another survey.
  let wanted = { surveyIDLong: '', page: 1 }
  const details = useLoad('Reports\\GetSurveyDetails', {
    params: () => wanted,
    mask: false,
    onFailure: notLoaded,
    // Page 1 brings the survey and leaves the grid; later pages only add charts and counts.
    show({ survey, charts, currentPage, totalPages, totalQuestions }): void {
      // Who has gone back to the list meanwhile stays there.
      if (survey.SurveyIDLong !== wanted.surveyIDLong) return
      // Worked out before `panel` changes, as it compares with what is shown now. Page 2 adds to
      // the charts, and so does page 1 of the survey already open; a survey opened from the grid
      // starts with none.
      const goesOn = !panel.showGrid && (currentPage > 1 || survey.SurveyIDLong === panel.survey?.SurveyIDLong)
      Object.assign(panel, currentPage === 1 && { survey, showGrid: false })
      Object.assign(panel, { charts: { ...(goesOn && panel.charts), ...charts }, currentPage, totalPages, totalQuestions })
    },
  })
  onReturn(async () => {
    const { survey, showGrid, currentPage } = panel
    // The pages load one after another up to the last one seen, and a load that yields nothing
    // truthy ends the loop. `currentPage` was read beforehand, since the answer for page 1 sets
    // the panel's own back to 1.
    if (survey && !showGrid) for (let page = 1; page <= currentPage && (await load(survey.SurveyIDLong, page)); page++);
  })

  function load(surveyIDLong: string, page: number) {
    // Has to come before the load, whose `params` reads `wanted`.
    wanted = { surveyIDLong, page }
    return details.load()
  }

  const panel = shallowReactive({
    titlePlural: kind === 'assessments' ? 'Assessments' : 'Surveys',
    surveysReportGrid,
    list,
    details,
    showGrid: true,
    survey: undefined as SurveyReport | undefined,
    charts: {} as SurveyDetails['charts'],
    currentPage: 1,
    totalPages: 0,
    totalQuestions: 0,
    open: ({ SurveyIDLong }: SurveyReportRow) => void load(SurveyIDLong, 1),
    loadMore(): void {
      // With `totalPages` at 0 before the first answer, 1 < 0 fails, so `survey` is set whenever
      // this loads.
      if (panel.currentPage < panel.totalPages) void load(panel.survey!.SurveyIDLong, panel.currentPage + 1)
    },
    backToList(): void {
      // An empty ID matches no opened survey, so an answer still under way is dropped in `show`.
      wanted = { surveyIDLong: '', page: 1 }
      panel.showGrid = true
      void list.refresh()
    },
  })
  return panel
}
