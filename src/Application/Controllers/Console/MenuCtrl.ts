import { nextTick, reactive, toRefs } from 'vue'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { actAs } from '#app/Services/Portal/actAs'
import { menuKey } from '#app/Services/Portal/context'
import { refreshOrgIndividuals, refreshOrgs } from '#app/Services/Portal/people'
import type { ActAsChoice, FoundIndividual } from '#contract/ActAs'
import type { Organization, Partner } from '#contract/Menu'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { sendConfirmation } from './sendConfirmation'
import { isSmall } from './smallScreen'
import { followUnworkedCounts, workload } from './workload'

type NamedOrganization = Pick<Organization, 'EmployerID' | 'Organization'>

/** Around every screen of the console: the menu, acting as somebody else, and the question for a recommendation. */
export default function MenuCtrl() {
  const screen = reactive({
    data: {
      spoofedPartner: undefined as Partner | undefined,
      spoofedOrg: undefined as NamedOrganization | undefined,
      spoofedIndividual: undefined as FoundIndividual | undefined,
    },
    isMenuCollapsed: isSmall.value,
    /** The last press was on a group of the menu: one goes on there, not in the screen that it led to as well. */
    pressedGroup: false,
    closeOverlay: () => void (screen.isMenuCollapsed ||= isSmall.value),
    goToContent,
    date: new Date(),
    Portal: service('Portal'),
    ...toRefs(workload),

    /** The context could not be loaded, so that there is nothing to show yet. */
    hasFailed: false,
    load,

    spoofPartner: ({ PartnerID }: Partner) => switchTo({ partner: PartnerID }),
    spoofOrg: ({ EmployerID }: NamedOrganization) => switchTo({ organization: EmployerID }),
    spoofIndividual: ({ EmployeeID }: Pick<FoundIndividual, 'EmployeeID'>) => switchTo({ individual: EmployeeID }),
    refreshOrgs,
    refreshOrgIndividuals,
    selectCurrent,

    answerNPS(score: number) {
      void requestAside('Portal\\AnswerNPS', { score })
      root.hideNPS = true
    },
    closeNPS: () => void (root.hideNPS = true),

    async SendConfirmation() {
      const outcome = await sendConfirmation()
      if (outcome) service('UI').ShowAlert(outcome.message)
    },
  })

  /** The selectors show for whom the console works. */
  function selectCurrent() {
    const { Individual, Organization, Partners } = root.RootData ?? {}
    screen.data.spoofedPartner = Partners?.find((each) => each.PartnerID === Individual?.PartnerID)
    screen.data.spoofedOrg = Organization
    screen.data.spoofedIndividual = Individual && { EmployeeID: Individual.EmployeeID, FullName: Individual.FullName ?? '' }
  }

  /** From the menu to the screen that shows already. */
  async function goToContent() {
    screen.closeOverlay()
    await nextTick()
    document.getElementById('content')?.focus()
  }

  async function switchTo(choice: ActAsChoice) {
    screen.pressedGroup = false
    await actAs(choice)
    selectCurrent()
  }

  async function load() {
    screen.hasFailed = false
    await service('Menu').get(menuKey())
    screen.hasFailed = !root.RootData
  }

  if (root.isWorkstation) followUnworkedCounts()
  // Unlike a screen, the frame stays when somebody else is acted for.
  on('rootDataReady', selectCurrent)
  if (root.RootData) selectCurrent()
  else void load()
  return screen
}
