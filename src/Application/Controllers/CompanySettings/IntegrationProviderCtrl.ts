/*
 * Shows one integration and connects it, either by leaving for an address in its record or by
 * sending data entered here. A reply goes into outcomes under the capability's ID, while a loaded
 * record goes through show, which judges whether the connection stands. The flag hasTried links
 * the two: it starts as true when the returned parameter is present, is set again after token data
 * was saved, and is cleared by show.
 */
import { reactive } from 'vue'
import { keepEntries, openPageAnew } from '#app/Services/Forms/keepEntries'
import { createDraft, type Draft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered, type CallOptions } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { webAddress } from '#app/Utility/addresses'
import { escapeHTML } from '#app/Utility/texts'
import type { UnifyResponse } from '#contract/envelope'
import type { Integration, IntegrationType, ProviderCompany } from '#contract/Integrations'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'

/** One integration, and the ways to connect and disconnect each of its capabilities. */
export default function IntegrationProviderCtrl() {
  const params = stateParams<{ integrationID: string; returned: string }>()
  const integrationID = Number(params.integrationID)
  /** A connection was just tried. Only the record that is loaded next says whether it stands. */
  let hasTried = !!params.returned
  const drafts = new Map<number, Draft>()

  const load = useLoad('CompanySettings\\Integrations\\GetIntegration', { params: () => ({ integrationID }), show })
  // Shared by the three writes. Their replies are told per capability through tellOf, hence
  // onFailure is off. The catalogue of integrations refreshes on the event named here.
  const write: CallOptions = { quiet: true, onFailure: false, changes: ['integrationsChanged'], findOut: load.refresh }

  const screen = reactive({
    load,
    integration: undefined as Integration | undefined,
    connectSuccess: false,
    oAuthConnection: false,
    selectedCompany: null as ProviderCompany | null,
    vm: { domain: '', key: '' },
    /** What came of the last request about a capability, by its IntegrationTypeID. */
    outcomes: {} as Record<number, { provisionMsg: string; provisionErr: boolean }>,

    ConnectAccount: (integration: Integration) => leaveFor(integration.ConnectURL),
    CreateAccount: (capability: IntegrationType) => leaveFor(capability.SignupURL),
    CancelIntegration: (integration: Integration) => leaveFor(integration.UnsyncURL),
    SaveTokenData,
    saveForeignOrgId,
    NotifyOps,
    seeAll: () => navigation.go('app.companysettings.integrations'),
  })
  keepEntries(() => !!(screen.vm.domain || screen.vm.key))
  void load.load()
  return screen

  function show(integration: Integration) {
    Object.assign(screen, { integration, oAuthConnection: !!integration.ConnectURL })
    // Success needs both an attempt and an active connection. After an attempt with IsAPIActive
    // true it becomes true, and a later refresh keeps it although hasTried is false by then.
    // Opening an integration that was active already leaves it false.
    screen.connectSuccess = (hasTried || screen.connectSuccess) && integration.IsAPIActive
    if (hasTried && !integration.IsAPIActive && integration.ConnectionError) {
      for (const each of integration.IntegrationTypes) if (each.AutoConnectable) tell(each, escapeHTML(integration.ConnectionError), true)
    }
    // Ends the attempt, so that later loads do not report the same ConnectionError again.
    hasTried = false
  }

  function tell({ IntegrationTypeID }: IntegrationType, provisionMsg: string, provisionErr: boolean) {
    screen.outcomes[IntegrationTypeID] = { provisionMsg, provisionErr }
  }

  function tellOf(capability: IntegrationType, reply?: UnifyResponse<unknown>) {
    // No reply counts as an error with the text from unanswered(); a reply without a message
    // leaves the text empty.
    tell(capability, reply ? (reply.message ?? '') : unanswered(), !reply?.success)
  }

  async function SaveTokenData(capability: IntegrationType): Promise<void> {
    screen.connectSuccess = false
    const reply = await maskedCall('CompanySettings\\Integrations\\SaveTokenData', { integrationID, ...screen.vm }, write)
    tellOf(capability, reply)
    if (!reply?.success) return
    screen.vm = { domain: '', key: '' }
    // Has to be set before the load, because show reads it. A ConnectionError found there replaces
    // the outcome told above for capabilities that are AutoConnectable.
    hasTried = true
    await load.load()
  }

  async function saveForeignOrgId(capability: IntegrationType): Promise<void> {
    // Needs a chosen company: the assertion checks nothing at run time.
    const foreignOrgID = screen.selectedCompany!.id
    const reply = await maskedCall('CompanySettings\\Integrations\\SaveForeignOrgID', { integrationID, foreignOrgID }, write)
    tellOf(capability, reply)
    if (reply?.success) await load.load()
  }

  async function NotifyOps(capability: IntegrationType, turnOn: boolean): Promise<void> {
    const integrationTypeID = capability.IntegrationTypeID
    // The draft is made at the first request and kept, so repeated requests for one capability
    // share it while another capability has its own.
    if (!drafts.has(integrationTypeID)) drafts.set(integrationTypeID, createDraft())
    const options = { ...write, draft: drafts.get(integrationTypeID) }
    tellOf(capability, await maskedCall('CompanySettings\\Integrations\\NotifyOps', { integrationID, integrationTypeID, turnOn }, options))
  }
}

function leaveFor(address?: string) {
  const page = webAddress(address)
  if (page) void openPageAnew(page)
  else service('UI').ShowAlert('This page can not be opened.')
}
