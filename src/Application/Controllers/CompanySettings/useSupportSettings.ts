/*
 * Loads and saves the support preference, with area choosing the server calls. The load fills the
 * account managers and passes the preference to the form; the form's own read fetches the
 * preference alone. Nothing loads here until root.ShowKestrovaAdminTools is set. Messages flow one
 * way, from this form to the notices passed in.
 */
import { shallowReactive, watch } from 'vue'
import { readStep, saveStep } from '#app/Services/Forms/steps'
import { useForm, type Form } from '#app/Services/Forms/useForm'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { SupportPref, SupportSettings } from '#contract/CompanySettings'
import { onReturn } from '#framework/lifetime'
import { root } from '#framework/root'

export type Support = ReturnType<typeof useSupportSettings>

/** For staff: who looks after an organisation or a partner. What comes of a save shows in the notices of the profile above. */
export function useSupportSettings(area: 'CompanySettings' | 'PartnerSettings', notices: Pick<Form<object>, 'messagegood' | 'messagebad'>) {
  const load = useLoad(`${area}\\Profile\\GetSupportSettings`, {
    mask: false,
    show({ SupportPref, AccountManagers }) {
      support.AccountManagers = AccountManagers
      form.receive(SupportPref)
    },
  })
  const form = useForm<SupportPref>({
    // Either choice is enough: a manager with ID 7 and no preference is complete, while both empty
    // is not.
    isComplete: (pref) => !!(pref.AccountManagerEmployeeID || pref.CustomerSupportPrefID),
    read: async () => (await readStep(`${area}\\Profile\\GetSupportSettings`, {})).SupportPref,
    save: (supportPref) => saveStep(`${area}\\Profile\\SaveSupportPref`, { supportPref }),
    confirmation: () => 'The support settings have been saved.',
  })
  const support = shallowReactive({ form, load, AccountManagers: [] as SupportSettings['AccountManagers'] })

  // A change to either message copies both, empty ones included, so a message cleared here also
  // leaves the notices.
  watch([() => form.messagegood, () => form.messagebad], ([messagegood, messagebad]) => Object.assign(notices, { messagegood, messagebad }))
  const loadForStaff = () => void (root.ShowKestrovaAdminTools && load.load())
  // Runs at once and again when the flag changes; the guard in loadForStaff makes no request while
  // it is false.
  watch(() => root.ShowKestrovaAdminTools, loadForStaff, { immediate: true })
  onReturn(loadForStaff)
  return support
}
