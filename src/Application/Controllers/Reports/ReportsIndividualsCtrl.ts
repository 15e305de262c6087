/*
 * Shows members' earnings or activity counts with one column per period, next to a tab of their
 * settings. The request is a copy of the reactive filter, and the reply names the periods from
 * which the grid's columns are built. Whether the organisation has rewards decides which summaries
 * can be chosen.
 */
import { computed, reactive } from 'vue'
import type { Choice } from '#app/Services/Forms/choices'
import { asAmount } from '#app/Services/Grid/columnKinds'
import type { AnyColumn } from '#app/Services/Grid/Grid/types'
import { screenGrid } from '#app/Services/Grid/grids'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import type { IndividualUsageFilter, IndividualUsageRow } from '#contract/DetailReports'
import { root } from '#framework/root'
import { memberColumns } from './memberColumns'
import { ReportsIndividualSettingsCtrl } from './ReportsIndividualSettingsCtrl'
import { proposeLastYear, useReport } from './useReport'

const summaries: Choice<IndividualUsageFilter['reportSummarizeBy']>[] = [
  { label: 'Amount Earned', value: 'SUM' },
  { label: 'Activity Count', value: 'COUNT' },
]

/**
 * Period columns follow the order of the list given: with two periods the grid has the member
 * columns, Unit, Total and then those two. An empty list leaves the fixed columns only.
 */
const columnsFor = (periods: string[]): AnyColumn<IndividualUsageRow>[] => [
  ...memberColumns<IndividualUsageRow>(),
  { field: 'Unit', width: 110 },
  { field: 'Total', ...asAmount },
  ...periods.map((period): AnyColumn<IndividualUsageRow> => ({
    colId: period,
    headerName: period,
    ...asAmount,
    // The amounts lie in a record keyed by period, hence a getter instead of a field. A period in
    // which the member has no entry counts as 0.
    valueGetter: ({ data }) => data.Values[period] ?? 0,
    // A search writes out every cell, and of thousands of members over a year most are 0.
    valueFormatter: (cell) => (cell.value ? asAmount.valueFormatter(cell) : '0'),
  })),
]

/** Each member's settings, and earnings by period. */
export default function ReportsIndividualsCtrl() {
  const hasRewards = computed(() => !!root.RootData?.Organization?.HasRewards)
  const vm = reactive<IndividualUsageFilter>({
    reportStart: '',
    reportEnd: '',
    reportColumns: '%Y-%m',
    reportGroupBy: 'ActivityDate',
    reportSummarizeBy: hasRewards.value ? 'SUM' : 'COUNT',
  })
  // Fills the two dates left empty above.
  proposeLastYear(vm, 'reportStart', 'reportEnd')
  const individualUsageReportGrid = screenGrid(columnsFor([]))

  const report = useReport('Reports\\GetIndividualUsage', {
    params() {
      // The organisation's data may differ from when the filter was made, so this is checked at
      // each request. Writing to vm, not just to the copy, keeps the choice on screen equal to
      // what is sent.
      if (!hasRewards.value) vm.reportSummarizeBy = 'COUNT'
      return { ...vm }
    },
    show({ periods, rows }) {
      // The columns come first, as the rows hold values for this reply's periods.
      individualUsageReportGrid.setColumns(columnsFor(periods))
      individualUsageReportGrid.setRows(rows)
    },
  })

  return {
    tabs: reactive<TabScreen>({ active: 0, tablist: { settings: { index: 0 }, earnings: { index: 1 } } }),
    settings: ReportsIndividualSettingsCtrl(),
    hasRewards,
    summaryChoices: computed(() => summaries.filter(({ value }) => hasRewards.value || value === 'COUNT')),
    vm,
    report,
    getIndividualUsage: report.load,
    individualUsageReportGrid,
  }
}
