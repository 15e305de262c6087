/*
 * Builds the billing screen from a preference editor, the billing grids and the invoices. One
 * report request feeds it: its reply goes to the editor and fills the escrow flag, remittance
 * address and plans. The editor in turn reloads through that request and validates with
 * CustomerValidate.
 */
import { isValidPhoneNumber } from 'libphonenumber-js/min'
import { reactive, ref, shallowRef } from 'vue'
import { useReport } from '#app/Controllers/Reports/useReport'
import { asText } from '#app/Services/UIKit/asText'
import type { Load } from '#app/Services/UIKit/useLoad'
import { arePaymentTerms, isOnOffer, type BillingPlan, type CustomerBillingPreference } from '#contract/Billing'
import { stateCode } from '#contract/usStates'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { createBillingGrids } from './billingGrids'
import { emailComplaint, type Complaints } from './entries'
import { PaymentPreferenceEditor } from './PaymentPreferenceEditor'
import { useBillingInvoices } from './useBillingInvoices'

export type BillingScreen = ReturnType<typeof BillingCtrl>

/** How the organisation is billed, and its invoices. */
export default function BillingCtrl() {
  const editor = PaymentPreferenceEditor<CustomerBillingPreference>({
    area: 'Billing',
    usualMethod: 'invoice',
    // Wrapped in a function because `preference` is declared further down; reading it here during
    // setup would throw.
    reload: () => preference.refresh(),
    hasIssue: (loaded) => !!loaded.PaymentIssue,
    CustomerValidate,
    // Asks only when the loaded plan is known, is no longer on offer and is being changed. A plan
    // missing from the list passes without a question.
    async mayLose(edited, loaded) {
      const plan = billingplans.value.find((each) => each.BillingPlanID === loaded.BillingPlanID)
      if (!plan || edited.BillingPlanID === plan.BillingPlanID || isOnOffer(plan)) return true
      const question = `The plan "${plan.Description}" is no longer sold. Once this organization has left it, there is no way back. Change the plan?`
      return service('UI').Confirm(asText(question), 'Billing Plan')
    },
  })
  const allowEscrow = ref(false)
  const remitToAddress = ref('')
  const billingplans = shallowRef<BillingPlan[]>([])

  const preference: Load = useReport('Billing\\GetPreference', {
    show(payload) {
      editor.receive(payload.paymentpref)
      allowEscrow.value = payload.allowEscrow
      remitToAddress.value = payload.remitToAddress
      billingplans.value = payload.billingplans ?? []
    },
  })
  // Billing data changed elsewhere on the page would otherwise leave the editor with the earlier
  // reply.
  on('billingChanged', preference.refresh)

  // The grids get a function, not an ID, since nothing is loaded yet at this point and the ID can
  // differ after a reload.
  return reactive({
    ...editor,
    ...createBillingGrids(() => editor.loaded.value?.CustomerBillingPreferenceID),
    ...useBillingInvoices(),
    preference,
    allowEscrow,
    remitToAddress,
    billingplans,
    showPricing: false,
  })
}

/**
 * A text is a complaint and false means the field is fine. An empty CC passes, missing payment
 * terms count as 30 days and matter for invoices alone, and a reference date is demanded only
 * where the loaded preference had one.
 */
function CustomerValidate(edited: CustomerBillingPreference, loaded: CustomerBillingPreference): Complaints {
  // Blanks count as missing. For State this message also ends the check early, so stateCode is not
  // called with an absent value.
  const required = (field: 'Address' | 'City' | 'State' | 'ZipCode') => !edited[field]?.trim() && `${field} is required`
  return {
    InvoiceRecipientTo: emailComplaint(edited.InvoiceRecipientTo),
    InvoiceRecipientCC: !!edited.InvoiceRecipientCC && emailComplaint(edited.InvoiceRecipientCC),
    Address: required('Address'),
    City: required('City'),
    State: required('State') || (stateCode(edited.State!).length > 2 && 'Enter a state, such as Oregon or OR'),
    ZipCode: required('ZipCode'),
    Phone: !isValidPhoneNumber(edited.Phone ?? '') && 'Phone is invalid',
    PaymentTerms: edited.PaymentMethod === 'invoice' && !arePaymentTerms(edited.PaymentTerms ?? 30) && 'Enter 1 to 120 days',
    HoldInvoiceReason: !!edited.HoldInvoicesForReview && !edited.HoldInvoiceReason?.trim() && 'A reason is required',
    ReferenceDate: !!loaded.ReferenceDate && !edited.ReferenceDate && 'Reference Date is required',
  }
}
