import { reactive } from 'vue'
import type { EligibilityFileSummary } from '#contract/EligibilityFiles'
import type { ManageUsersData } from '#contract/ManageUsers'
import { followWhile } from '#app/Services/FileImport/followWhile'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { eligibilityUpload } from './links'
import { useNewUser } from './useNewUser'
import { usersGrid } from './usersGrid'
import { useStaffPanels } from './useStaffPanels'

export interface UsersPage {
  data?: ManageUsersData
  lastUpload?: EligibilityFileSummary
  showNotEligible: boolean
  /** Only the users whose address has bounced are listed. */
  filteredEmails: boolean
  /** What came of the last row's save, as markup. */
  vm: { updateSuccessMsg?: string; updateErrorMsg?: string }
}

export default function ManageUsersCtrl() {
  const page = reactive<UsersPage>({ showNotEligible: false, filteredEmails: false, vm: {} })
  const load = useLoad('ManageUsers\\GetManageUsersData', {
    mask: false,
    show({ data, lastUpload }) {
      Object.assign(page, { data, lastUpload })
      // The way out of the filter goes with the notice.
      if (page.filteredEmails && !data.Bounced) getBouncedEmails()
    },
  })
  const ManageUsersGrid = usersGrid(page, load.refresh)

  onContext(() => {
    forgetSuccess()
    void load.load()
  })
  on('showAdminToolsUpdated', () => void load.refresh())
  followWhile(() => !!page.data?.ActivityFilesInProcess.length, load)

  return Object.assign(page, {
    load,
    ManageUsersGrid,
    adding: useNewUser(page, refreshGrid),
    staff: useStaffPanels(load.refresh),
    refreshGrid,
    setEligibilityFilter: ManageUsersGrid.refresh,
    getBouncedEmails,
    clearBouncedEmails,
    exportAllUsers: () => service('UI').masked(() => service('UnifyAPI').RequestDownload('ManageUsers\\ExportAllUsers')),
    eligibilityUpload,

    /** In the grid the word on the next save takes its place: rows that moved up would be missed by the pointer. */
    onClick: ({ target }: Event) => void ((target as Element).closest('.data-grid') || forgetSuccess()),
    /** The refused row is as it was. */
    onEscape: () => void (page.vm = {}),
  })

  function forgetSuccess() {
    page.vm.updateSuccessMsg = undefined
  }

  function refreshGrid() {
    ManageUsersGrid.refresh()
    void load.refresh()
  }

  function getBouncedEmails(): void {
    page.filteredEmails = !page.filteredEmails
    ManageUsersGrid.refresh()
  }

  async function clearBouncedEmails() {
    const reply = await maskedCall('ManageUsers\\ClearBouncedEmails', {}, { findOut: refreshGrid })
    if (!reply?.success) return
    page.data!.Bounced = 0
    page.filteredEmails = false
    ManageUsersGrid.refresh()
  }
}
