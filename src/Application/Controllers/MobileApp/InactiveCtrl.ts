import { reactive } from 'vue'
import type { BrandRecord } from '#contract/Branding'
import { service } from '#framework/modules'

export function InactiveCtrl() {
  const screen = reactive({
    branding: undefined as BrandRecord | undefined,
    LogOutClick: () => service('ViewUtilities').LogOut(),
  })
  void service('Branding')
    .Load()
    .then((brand) => (screen.branding = brand || undefined))
  return screen
}
