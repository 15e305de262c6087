import { reactive } from 'vue'
import type { BrandRecord } from '#contract/Branding'
import { renewClosedAccount } from '#app/Services/MobileUX/rootData'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'

function comeInIfOpen() {
  if (root.RootData?.Individual?.EligibleAndActive) void service('MobileUX').CheckIndividualCanComeIn()
}

export function InactiveCtrl() {
  const screen = reactive({
    branding: undefined as BrandRecord | undefined,
    async LogOutClick() {
      // The sign-in screen says why the account was closed, if it still is.
      await service('UI').masked(renewClosedAccount)
      service('ViewUtilities').LogOut()
    },
  })
  // From here Back leads to the dashboard, and not here again.
  root.firstTimeInMain = false
  on('appResumed', async () => {
    await renewClosedAccount()
    comeInIfOpen()
  })
  // After a reload of the page the context is still on its way.
  if (!root.RootData?.Individual) on('rootDataReady', comeInIfOpen)
  void service('Branding')
    .Load()
    .then((brand) => (screen.branding = brand || undefined))
  return screen
}
