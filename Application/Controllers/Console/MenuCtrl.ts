/*
 * Holds the state of the console's frame: whom the console acts for, the shared workload figures
 * and the recommendation question. The `spoof` functions pass a chosen id to `actAs`, and
 * `selectCurrent` sets the selectors back from the root data whenever that is ready.
 */
import { reactive, toRefs } from 'vue'
import type { FoundIndividual } from '#contract/ActAs'
import type { Organization, Partner } from '#contract/Menu'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { actAs } from '#app/Services/Portal/actAs'
import { menuKey } from '#app/Services/Portal/context'
import { refreshOrgIndividuals, refreshOrgs } from '#app/Services/Portal/people'
import { sendConfirmation } from './sendConfirmation'
import { workload } from './workload'

type NamedOrganization = Pick<Organization, 'EmployerID' | 'Organization'>

/** Around every screen of the console: the menu, acting as somebody else, and the question for a recommendation. */
export default function MenuCtrl() {
  // `toRefs` keeps the workload's fields tied to their shared source; spreading the object itself
  // would only copy their present values.
  const screen = reactive({
    data: {
      spoofedPartner: undefined as Partner | undefined,
      spoofedOrg: undefined as NamedOrganization | undefined,
      spoofedIndividual: undefined as FoundIndividual | undefined,
    },
    isMenuCollapsed: window.matchMedia('(width < 800px)').matches,
    date: new Date(),
    Portal: service('Portal'),
    ...toRefs(workload),

    spoofPartner: ({ PartnerID }: Partner) => actAs({ partner: PartnerID }),
    spoofOrg: ({ EmployerID }: NamedOrganization) => actAs({ organization: EmployerID }),
    spoofIndividual: ({ EmployeeID }: Pick<FoundIndividual, 'EmployeeID'>) => actAs({ individual: EmployeeID }),
    refreshOrgs,
    refreshOrgIndividuals,
    selectCurrent,

    answerNPS(score: number) {
      // The reply is not awaited: the question disappears at once, whatever becomes of the
      // request.
      void service('UnifyAPI').Request('Portal\\AnswerNPS', { score })
      root.hideNPS = true
    },
    closeNPS: () => void (root.hideNPS = true),

    async SendConfirmation() {
      const outcome = await sendConfirmation()
      // Without an outcome no alert appears.
      if (outcome) service('UI').ShowAlert(outcome.message)
    },
  })

  /** The selectors show for whom the console works. */
  function selectCurrent() {
    const { Individual, Organization, Partners } = root.RootData ?? {}
    // Undefined when no partner matches, or when the root data is not there yet; the selector is
    // then empty.
    screen.data.spoofedPartner = Partners?.find((each) => each.PartnerID === Individual?.PartnerID)
    screen.data.spoofedOrg = Organization
    screen.data.spoofedIndividual = Individual && { EmployeeID: Individual.EmployeeID, FullName: Individual.FullName ?? '' }
  }

  // The event covers data that arrives or changes later, and the direct call covers data that is
  // already there. Only when there is none is the menu requested.
  on('rootDataReady', selectCurrent)
  if (root.RootData) selectCurrent()
  else void service('Menu').get(menuKey())
  return screen
}
