/*
 * Shows who receives an organisation's tax reports and how often, and lets that be edited. The
 * settings load when the screen is set up and again on return. The form reads them separately,
 * saves them, and is then opened without a record.
 */
import { computed, reactive, watch } from 'vue'
import { readStep, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { asText } from '#app/Services/UIKit/asText'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { validateEmailsCSV } from '#app/Utility/validation'
import type { CustomerTaxReportPreference } from '#contract/TaxReporting'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'

/** Which of the two recipient boxes hold addresses and nothing else. */
export const TaxSettingsValidate = ({ TaxReportRecipientTo, TaxReportRecipientCC }: CustomerTaxReportPreference) => ({
  to: validateEmailsCSV(TaxReportRecipientTo),
  cc: validateEmailsCSV(TaxReportRecipientCC),
})

/** Who gets the organisation's tax reports, and how often. */
export function OrgSettingsTaxReportingCtrl() {
  const settings = useLoad('CompanySettings\\TaxReporting\\GetSettings', {
    mask: false,
    // Names screen before it is declared, which works because the first load starts below it. The
    // written return type keeps TypeScript from inferring settings and screen from each other in a
    // circle.
    show: (loaded): void => void (screen.taxReportSettings = loaded),
  })
  const form = useForm<CustomerTaxReportPreference>({
    // A recipient and a frequency must be set, and both address boxes have to pass their check.
    isComplete: (edited) =>
      !!edited.TaxReportRecipientTo && !!edited.Frequency && Object.values(TaxSettingsValidate(edited)).every(Boolean),
    read: () => readStep('CompanySettings\\TaxReporting\\GetSettings', {}),
    save: async function TaxReportSave(taxReportSettings) {
      await saveStep('CompanySettings\\TaxReporting\\SaveSettings', { taxReportSettings })
    },
    reload: settings.load,
    onSaved: (): void => form.open(),
  })
  // An emptied message raises no alert.
  watch(
    () => form.messagebad,
    (why) => why && service('UI').ShowAlert(asText(why)),
  )

  const screen = reactive({
    taxReportSettings: undefined as CustomerTaxReportPreference | undefined,
    settings,
    form,
    editcustomer: computed(() => !!form.record),
  })
  void settings.load()
  onReturn(settings.load)
  return screen
}
