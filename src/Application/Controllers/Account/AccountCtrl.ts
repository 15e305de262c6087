import { reactive } from 'vue'
import { local } from '#app/Apps/Local'
import { switchToSettings } from '#app/Services/MobileServices/switchToSettings'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { menuKey } from '#app/Services/Portal/context'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { ExtendedIndividual } from '#contract/Auth'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { sendConfirmation } from '../Console/sendConfirmation'
import { soundSwitch } from './soundSwitch'
import { createWebEvents } from './webEvents'

/** The member for whom the app acts, and the way to all that the member can set. */
export default function AccountCtrl() {
  const webEvents = Environment.purpose === 'mobile' ? undefined : createWebEvents()
  const details: Load = useLoad('Auth\\AuthGetIndividual', {
    errorScreen: true,
    params: () => ({ employeeIDLong: root.RootData?.Individual?.EncryptedEmployeeID, forMyAccount: true }),
    cacheSeconds: 3600,
    quiet: true,
    show({ Individual }) {
      screen.extendedDataIndividual = { ...Individual, TimezoneMinPhrase: minutesFromGmt(Individual.Timezone) }
      screen.hasExtendedData = true
    },
  })
  const screen = reactive({
    details,
    hasExtendedData: false,
    extendedDataIndividual: {} as Partial<ExtendedIndividual> & { TimezoneMinPhrase?: string },
    currentVersion: local.CurrentVersion,
    WebEventsGrid: webEvents?.grid,
    ...soundSwitch(),
    SwitchToSettings: switchToSettings,
    LogOutClick: () => service('ViewUtilities').LogOut(),
    SendConfirmation,
    toggleAdminTools: () => service('Portal').toggleShowAdminTools?.(),
  })

  onContext(() => {
    webEvents?.show()
    void details.load()
    void renewMember()
  })
  return screen
}

/** The employer may have changed the record since the context was loaded. */
async function renewMember() {
  const shown = root.RootData!.Individual!
  const reply = await requestAside('Auth\\AuthGetIndividualWithStatus')
  // The employer has closed the account. Calls of the sign-in's own area lead nowhere without a session, others to the sign-in.
  if (reply?.IsAuthenticated === false) return service('Menu').get(menuKey(), { aside: true })
  const now = reply?.payload?.Individual
  if (now?.EmployeeID !== shown.EmployeeID) return
  const { FirstName, LastName, FullName, Email, Alias, UniqueID, EligibilityStart, EligibilityEnd } = now
  Object.assign(shown, { FirstName, LastName, FullName, Email, Alias, UniqueID, EligibilityStart, EligibilityEnd })
}

/** A negative number brings its own sign. */
function minutesFromGmt(offset: unknown) {
  const minutes = parseFloat(String(offset))
  return minutes ? `(GMT ${minutes < 0 ? '' : '+'}${minutes} min)` : undefined
}

async function SendConfirmation() {
  const outcome = await sendConfirmation()
  service('UI').ShowAlert(outcome?.message)
}
