/*
 * Shows the set-up tasks and lets the go-live day be set. The tasks come from a report, while the
 * scheduled day is derived from the organisation in root, which is renewed through the Menu
 * service. Edits in the two staff grids arrive as events that renew the matching part; the page's
 * own actions renew it after a successful reply.
 */
import { computed, reactive, shallowReactive } from 'vue'
import { useReport } from '#app/Controllers/Reports/useReport'
import { renewContextAtReturn } from '#app/Services/Menu/renewContextAtReturn'
import { menuKey } from '#app/Services/Portal/context'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { may } from '#app/Utility/may'
import type { ImplementationTask } from '#contract/Implementation'
import { dayjs, serverDay } from '#framework/dates'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { statusGrid, tasksGrid } from './staffGrids'

/** An organisation's set-up tasks, and the day on which it starts. */
export default function ImplementationCtrl() {
  const data = reactive({ goliveDate: null as string | null, clearHistory: false })
  const ImplementationTasksGrid = tasksGrid()
  const OrgStatusGrid = statusGrid()
  // The callback uses screen, which is declared further down, so it must not run before the setup
  // has got that far.
  const tasks = useReport('Implementation\\GetTasks', { show: (loaded): void => void (screen.AllImpTasks = loaded) })

  /** The go-live, once there is one. */
  const scheduled = computed(() => {
    // Only a pending change to Active counts as a go-live; with another pending status the form
    // starts from its default day.
    const pending = root.RootData?.Organization?.PendingStatus
    return pending && pending.Status === root.RootData?.Constants?.OrganizationStatus.Active ? pending : undefined
  })

  const screen = shallowReactive({
    AllImpTasks: undefined as ImplementationTask[] | undefined,
    tasks,
    golive: false,
    data,
    scheduled,
    earliestDay: '',
    ImplementationTasksGrid,
    OrgStatusGrid,
    CompleteImplementationTask,
    GoToGoLive,
    LeaveGoLive: (): void => void (screen.golive = false),
    SetGoLive,
  })
  renewContextAtReturn()
  on('implementationTasksChanged', tasks.refresh)
  on('organizationStatusChanged', renewStatus)
  return screen

  function renewStatus() {
    return service('Menu').get(menuKey())
  }

  function renewTasks() {
    ImplementationTasksGrid.refresh()
    return tasks.load()
  }

  // The grid's refresh is started but not waited for: the promise covers the status and the tasks.
  async function renewAll() {
    OrgStatusGrid.refresh()
    await Promise.all([renewStatus(), renewTasks()])
  }

  async function CompleteImplementationTask(implementationTaskID: number) {
    const reply = await maskedCall('Implementation\\CompleteTask', { implementationTaskID }, { findOut: tasks.refresh })
    if (reply?.success) await renewTasks()
  }

  function GoToGoLive(): void {
    // With nothing scheduled, a form opened on 10 March proposes 1 April.
    data.goliveDate = serverDay(scheduled.value?.StatusStart ?? dayjs().add(1, 'month').startOf('month'))
    data.clearHistory = !!scheduled.value?.ClearHistory
    // Holders of the admin permission may pick today, others tomorrow at the earliest.
    screen.earliestDay = serverDay(dayjs().add(may('signedIn', 'kestrova-admin-tools') ? 0 : 1, 'day'))
    screen.golive = true
  }

  async function SetGoLive(): Promise<void> {
    const { goliveDate, clearHistory } = data
    if (!goliveDate) return
    const reply = await maskedCall('Implementation\\SetGoLive', { goliveDate, clearHistory }, { draft: createDraft(), findOut: renewAll })
    // After a refusal the form stays open with its entries.
    if (!reply?.success) return
    // Until the new day is there, the form would open with the old one.
    await service('UI').masked(renewAll)
    screen.golive = false
  }
}

export type ImplementationScreen = ReturnType<typeof ImplementationCtrl>
