/*
 * Lets a partner's profile be edited, with the support settings working on the same form. The load
 * hands its reply to form.receive, while the form reads and saves through steps of its own. Calls
 * from onContext load the partner at first and refresh once the form has a record.
 */
import { useSupportSettings } from '#app/Controllers/CompanySettings/useSupportSettings'
import { readStep, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { onContext } from '#app/Services/Menu/onContext'
import { menuKey } from '#app/Services/Portal/context'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { Partner } from '#contract/Menu'
import { service } from '#framework/modules'

export default function PartnerProfileCtrl() {
  const load = useLoad('PartnerSettings\\Profile\\GetPartner', { quiet: true, show: (partner) => form.receive(partner) })
  const form = useForm<Partner>({
    needsChange: true,
    read: () => readStep('PartnerSettings\\Profile\\GetPartner', {}),
    save: (partner) => saveStep('PartnerSettings\\Profile\\SavePartner', { partner }),
    // The menu names the partner.
    reload: () => service('Menu').get(menuKey(), { aside: true }),
  })

  onContext(async () => {
    await (form.record ? load.refresh() : load.load())
    // Passes a refusal of the load on to the form's own message.
    if (load.message) form.messagebad = load.message
  })
  return { form, load, support: useSupportSettings('PartnerSettings', form) }
}
