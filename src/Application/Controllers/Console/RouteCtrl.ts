import { showHelp } from '#app/Directives/HelpIcon/showHelp'
import { onContext } from '#app/Services/Menu/onContext'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'

/** Leads on to where the person's menu starts; after a first sign-in with an introduction to the programme. */
export default function RouteCtrl() {
  const { firsttime } = stateParams<{ firsttime: string }>()

  async function lead() {
    // Until then the terms stand here.
    if (root.RootData?.RealIndividual?.PromptForTOSAgreement) return
    const start = service('Menu').getHighestPriorityStateName()
    await navigation.go(start && navigation.href(start) ? start : 'app.dashboard', {}, { replace: true })
    if (firsttime && !root.RootData?.RealIndividual?.NeedsConfirmation) showHelp({ data: 'program-overview' })
  }

  onContext(() => void lead())
}
