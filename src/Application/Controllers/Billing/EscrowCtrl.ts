/*
 * Backs the escrow screen, joining the payment preference form, the escrow balances and the
 * document lists into one reactive object. A reply to `Escrow\GetPreference` is split: the
 * preference goes to the editor, which keeps unsaved edits, and the figures go to local refs. A
 * refund ends by broadcasting `escrowChanged`, on which both the preference and the documents load
 * again.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { useReport } from '#app/Controllers/Reports/useReport'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import type { Load } from '#app/Services/UIKit/useLoad'
import { isMultiplier, isReturnable, type CustomerEscrowPreference, type EscrowBalances } from '#contract/Escrow'
import { isAmount } from '#contract/Payments'
import { broadcast, on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { emailComplaint, type Complaints } from './entries'
import { PaymentPreferenceEditor } from './PaymentPreferenceEditor'
import { staffMay } from './staffMay'
import { useEscrowDocuments } from './useEscrowDocuments'
import { inDollars } from './wording'

export type EscrowScreen = ReturnType<typeof EscrowCtrl>

/**
 * For a managed preference the editor fills in no usual method and opens neither the bank account
 * nor the card entry.
 */
const isManaged = ({ PaymentChannel }: CustomerEscrowPreference) => PaymentChannel === 'dwolla'

/** The account from which the organisation's rewards are paid, and how it is filled. */
export default function EscrowCtrl() {
  const editor = PaymentPreferenceEditor<CustomerEscrowPreference>({
    area: 'Escrow',
    usualMethod: 'bank account',
    // `preference` is declared further down, so it may only be read inside this arrow, when the
    // editor reloads. Passing `preference.refresh` itself would read the constant before it exists
    // and throw.
    reload: () => preference.refresh(),
    hasIssue: (loaded) => !!loaded.EscrowIssue,
    isManaged,
    CustomerValidate,
    changes: ['payoutsChanged'],
  })
  // Zeros stand in until the first reply. The ref is shallow, so balances must be replaced as a
  // whole; setting one field would update nothing on the screen.
  const balances = shallowRef<EscrowBalances>({ DwollaBalance: 0, PendingBalance: 0, PaymentsPending: 0 })
  const LastEscrowPayment = ref(0)

  const preference: Load = useReport('Escrow\\GetPreference', {
    show(payload) {
      editor.receive(payload.paymentpref)
      balances.value = payload.balances
      LastEscrowPayment.value = payload.LastEscrowPayment
    },
  })
  on('escrowChanged', preference.refresh)

  async function RefundEscrow() {
    // Read before the question, so that the amount sent is the one that was confirmed, even if a
    // refresh replaces the balances while the dialog is open.
    const amount = balances.value.DwollaBalance
    if (!(await service('UI').Confirm(`Return ${inDollars(amount)} to the organization?`, 'Return Escrow Funds'))) return
    const onFailure = unanswered('Please look at the balance before you try again.')
    await maskedCall('Escrow\\ReturnFunds', { amount }, { draft: createDraft(), onFailure })
    // Also after a refusal, which means that the balance in view is old.
    broadcast('escrowChanged')
  }

  // `reactive` unwraps the refs, so the screen reads `balances` without `.value`. A later member
  // replaces an earlier one of the same name, so new names must differ from those in both spreads.
  return reactive({
    ...editor,
    ...useEscrowDocuments(),
    preference,
    balances,
    LastEscrowPayment,
    mayRefund: computed(() => staffMay('refund-escrow') && isReturnable(balances.value.DwollaBalance, LastEscrowPayment.value)),
    RefundEscrow,
    tablist: { invoices: { index: 0 }, statements: { index: 1 } },
    active: 0,
  })
}

/**
 * The editor refuses to save while any value here is truthy. An empty CC passes unchecked, and the
 * staff fields are judged only where the staff tools show, so they can't block a save for others.
 */
function CustomerValidate(edited: CustomerEscrowPreference): Complaints {
  return {
    EscrowRecipientTo: emailComplaint(edited.EscrowRecipientTo),
    EscrowRecipientCC: !!edited.EscrowRecipientCC && emailComplaint(edited.EscrowRecipientCC),
    ...(root.ShowKestrovaAdminTools && {
      AutoGenerateInvoices: typeof edited.AutoGenerateInvoices !== 'boolean' && 'A choice is required',
      EscrowUtilizationMultiplier: !isMultiplier(edited.EscrowUtilizationMultiplier ?? 0) && 'Enter 0 to 2, with at most six decimals',
      MinRequiredBalance: !isAmount(edited.MinRequiredBalance ?? 0, 0) && 'Enter an amount of at least 0',
    }),
  }
}
