/*
 * Asks the server for the member's status and either lets the member in or opens the screen that
 * stands in the way. The callback hears true or false once that is decided. It is not called when
 * no member is loaded, when the reply has no payload, or when the full record fails to arrive.
 */
import type { StateName } from '#contract/states'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { isOutdated } from './minimumVersion'

/** Lets the member in to the dashboard; after the first sign-in with an introduction. */
export async function CheckIndividualCanComeIn(firsttime?: boolean) {
  await VerifyIndividual((mayComeIn) => {
    if (mayComeIn) void navigation.go('app.dashboard', firsttime ? { showhelp: 'program-overview' } : {}, { reload: true })
    else service('UI').HideMask()
  })
}

export async function VerifyIndividual(callback: (mayComeIn: boolean) => void) {
  const known = root.RootData?.Individual
  if (!known) return
  const reply = await service('UnifyAPI').Request('Auth\\AuthGetIndividualWithStatus')
  service('UI').HideMask()
  if (!reply?.payload) return service('UI').ShowAlert(reply?.message)

  const { Email, NeedsConfirmation, PromptForTOSAgreement, IsRegistered } = reply.payload.Individual ?? {}
  // True when the loaded record still asks for a confirmation that the server no longer wants.
  const hasConfirmed = known.NeedsConfirmation && !NeedsConfirmation
  // Until then the server told little of the member.
  if (hasConfirmed) await service('Menu').get('kestrova')
  // Read again because the menu's reload may have replaced the record that known points to.
  const loaded = root.RootData?.Individual
  // Why the rest didn't come has been told.
  if (!loaded || (hasConfirmed && loaded.NeedsConfirmation)) return
  // Only these three fields are taken over; the rest of the loaded record stays.
  if (reply.payload.Individual) Object.assign(loaded, { Email, NeedsConfirmation, PromptForTOSAgreement })
  if (NeedsConfirmation || PromptForTOSAgreement) {
    // History and cache go before the screen opens, so the member cannot step back past it.
    navigation.startAnew({ disableAnimate: true })
    service('MiniCache').Flush()
    return refuse(NeedsConfirmation ? 'app.needsconfirmation' : 'app.tosprivacy')
  }
  // Comes before the two checks below, so inactive members and those with an outdated app are
  // registered as well.
  if (IsRegistered && !loaded.SpoofedByAdmin) service('Notifications').Register()
  service('PageServ').BuildChromeIcons()
  if (!reply.success && !loaded.SpoofedByAdmin) return refuse('app.inactive')
  if (isOutdated(loaded)) return refuse('app.upgrade')
  callback(true)

  // Navigates first and then answers false, which lets CheckIndividualCanComeIn take down its
  // remaining mask.
  function refuse(state: StateName) {
    void navigation.go(state, {}, { reload: true })
    callback(false)
  }
}
