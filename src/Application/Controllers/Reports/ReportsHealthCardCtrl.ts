/*
 * Drives the health card screen: its tabs, the charts of one biometric at a time, and the grids
 * about biometric files. Replies are kept together with the biometric they belong to, and the
 * charts are computed from that record and the display mode. Changing the mode therefore redraws
 * without asking the server. The file history is loaded apart from this, once the admin tools are
 * shown.
 */
import { computed, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { asKey } from '#app/Services/Grid/columnKinds'
import { editableGrid, screenGrid } from '#app/Services/Grid/grids'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import type { BiometricFilePref, BiometricName, HealthCard, HealthCardFilter } from '#contract/HealthCard'
import type { SentFileRow } from '#contract/Reports'
import { serverDay } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { filePrefColumns, newFilePref, sentFileColumns } from './fileColumns'
import type { ColOptions } from './healthCharts'
import { healthSection } from './healthSections'
import { createReportFilter, useReport } from './useReport'

/**
 * The first entry is the mode that useBiometrics starts with, so the order matters and the list
 * must not be empty.
 */
const displayOptions: { name: string; colOptions: ColOptions }[] = [
  { name: 'Percentages', colOptions: { stacking: 'percent' } },
  { name: 'Counts', colOptions: { stacking: 'normal' } },
]

/** An organisation's biometrics and health assessments. */
export default function ReportsHealthCardCtrl() {
  // The show function is asked again as needed, because the organisation may not be there yet when
  // the tabs are made. Until it is, the biometrics tab counts as hidden.
  const tabs = reactive<TabScreen>({
    active: 0,
    tablist: {
      biometrics: { index: 0, dynamic: true, defaultWeb: true, show: () => !!root.RootData?.Organization?.HasBiometrics },
      assessments: { index: 1 },
    },
  })
  const show = (name: string) => service('UITabs').show(tabs, name)
  service('UITabs').setTabs(tabs)
  return { tabs, show, control: reactive({}), biometrics: useBiometrics(), files: useBiometricFiles() }
}

function useBiometrics() {
  const filters = createReportFilter<Pick<HealthCardFilter, 'biometric' | 'dataSources'>>({ biometric: 'Age', dataSources: [] })
  const displayMode = ref(displayOptions[0]!)
  const badDate = ref(false)
  /** With the biometric that it is of: while another one loads, or fails to, what showed stays. */
  const loaded = shallowRef<HealthCard & { biometric: BiometricName }>()

  const report = useReport('Reports\\GetHealthCard', {
    params: () => ({ ...filters }),
    show: (card) => void (loaded.value = { ...card, biometric: filters.biometric }),
  })

  function getHealthCardData() {
    // A day is good only if serverDay gives it back unchanged. If either end fails, nothing is
    // requested and the charts that showed remain.
    badDate.value = [filters.start, filters.end].some((day) => serverDay(day) !== day)
    if (!badDate.value) void report.load()
  }

  // The reactive wrapper unwraps the refs, so users of this object read section or badDate without
  // .value. Before the first reply isEmpty is false and section undefined, which keeps "nothing
  // loaded yet" apart from "nothing to show".
  return reactive({
    filters,
    badDate,
    report,
    getHealthCardData,
    displayOptions,
    displayMode,
    /** The server has no chart at all for this organisation. */
    isEmpty: computed(() => !!loaded.value && !Object.keys(loaded.value.chart).length),
    section: computed(() => loaded.value && healthSection(loaded.value.biometric, loaded.value, displayMode.value.colOptions)),
    showToggle: computed(() => Object.values(loaded.value?.chartOverTime ?? {}).some((each) => !each.noDisplay && each.series)),
    showPieToggle: computed(() => !!loaded.value?.chart.gender?.totalCount),
  })
}

/** For our staff. */
function useBiometricFiles() {
  // Named, so that show can write to it later; the history must not be shown before this
  // assignment is done.
  const files = shallowReactive({
    biometricFileHistory: [] as SentFileRow[],
    BiometricFileHistoryGrid: screenGrid(sentFileColumns()),
    BiometricFilePrefGrid: editableGrid(
      'CRUD\\BiometricFilePrefs',
      filePrefColumns<BiometricFilePref>({ field: 'BiometricFilePrefID', headerName: 'ID', ...asKey }),
      { newRow: newFilePref },
    ),
    history: useLoad('Reports\\GetBiometricFileHistory', {
      mask: false,
      show(rows): void {
        files.biometricFileHistory = rows
        files.BiometricFileHistoryGrid.setRows(rows)
      },
    }),
  })
  // Running at once covers tools that are shown already when the screen opens. Otherwise the
  // history waits until the flag turns true, and is loaded anew each time it does.
  watch(
    () => root.ShowKestrovaAdminTools,
    (isShown) => isShown && files.history.load(),
    { immediate: true },
  )
  return files
}
