import { reactive } from 'vue'
import { local } from '#app/Apps/Local'
import { switchToSettings } from '#app/Services/MobileServices/switchToSettings'
import type { ExtendedIndividual } from '#contract/Auth'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { sendConfirmation } from '../Console/sendConfirmation'
import { soundSwitch } from './soundSwitch'
import { createWebEvents } from './webEvents'

/** The member for whom the app acts, and the way to all that the member can set. */
export default function AccountCtrl() {
  const webEvents = Environment.purpose === 'mobile' ? undefined : createWebEvents()
  const screen = reactive({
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

  async function getIndividualExtendedData() {
    webEvents?.show()
    const employeeIDLong = root.RootData?.Individual?.EncryptedEmployeeID
    const ask = () => service('UnifyAPI').Request('Auth\\AuthGetIndividual', { employeeIDLong, forMyAccount: true }, 3600)
    const reply = await service('UI').masked(ask)
    if (!reply?.success || !reply.payload) return
    const { Individual } = reply.payload
    screen.extendedDataIndividual = { ...Individual, TimezoneMinPhrase: minutesFromGmt(Individual.Timezone) }
    screen.hasExtendedData = true
  }

  on('rootDataReady', () => void getIndividualExtendedData())
  if (root.RootData?.Individual) void getIndividualExtendedData()
  return screen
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
