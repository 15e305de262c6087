import { computed, onDeactivated, reactive, ref, shallowReactive, shallowRef, type Reactive } from 'vue'
import { createBase } from '#app/Services/Forms/base'
import { isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { notSaved } from '#app/Services/Forms/steps'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { readToSave } from '#app/Services/MobileUnifyAPI/saving'
import type { Fact } from '#app/Services/MobileUnifyAPI/staleAfter'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import type { CustomerBillingPreference } from '#contract/Billing'
import type { CustomerEscrowPreference } from '#contract/Escrow'
import { waitsForDeposits, type PaymentMethod } from '#contract/Payments'
import {
  emptyBankAccount,
  emptyCreditCard,
  ValidateBankAccount,
  ValidateCreditCard,
  type BankAccountEntry,
  type Complaints,
  type CreditCardEntry,
} from './entries'
import { bankAccountToken, creditCardToken } from './stripe'
import { useEntry } from './useEntry'

type AnyPreference = CustomerBillingPreference | CustomerEscrowPreference

interface EditorOptions<Preference> {
  area: 'Billing' | 'Escrow'
  /** The method that a first preference starts with. */
  usualMethod: PaymentMethod
  /** Loads the preference, and hands it to `receive`. */
  reload(): Promise<unknown>
  hasIssue(loaded: Preference): boolean
  /** Its method, bank account and card can't be changed here. */
  isManaged?(loaded: Preference): boolean
  CustomerValidate(paymentpref: Preference, loaded: Preference): Complaints
  /** Asks before a save that can't be taken back. */
  mayLose?(paymentpref: Preference, loaded: Preference): Promise<boolean | undefined>
  changes?: Fact[]
}

/** What the partials of both screens read. */
export type PaymentScreen = Reactive<ReturnType<typeof PaymentPreferenceEditor<AnyPreference>>>

/** How an organisation pays: the summary or the form, and the bank account or card that is entered there. */
export function PaymentPreferenceEditor<Preference extends AnyPreference>(options: EditorOptions<Preference>) {
  const { area, reload, changes } = options
  /** The preference without the edits. */
  const loaded = shallowRef<Preference>()
  const base = createBase<Preference>()
  const editcustomer = ref(false)
  const editbankaccount = ref(false)
  const editcreditcard = ref(false)
  const wasSent = ref(false)
  let isSaving = false
  /** A stored preference as the form starts with it. */
  const toEdit = (stored: Preference): Preference =>
    stored.PaymentMethod || options.isManaged?.(stored) ? stored : { ...stored, PaymentMethod: options.usualMethod }

  const bank = useEntry(
    emptyBankAccount,
    {
      ...emptyBankAccount(),
      ErrorMessage: '',
      get needs_validation() {
        const { PaymentMethod, StripeBankAccountLiveStatus } = loaded.value ?? {}
        return !editbankaccount.value && PaymentMethod === 'bank account' && waitsForDeposits(StripeBankAccountLiveStatus)
      },
    } as BankAccountEntry,
    bankAccountToken,
  )
  const card = useEntry(emptyCreditCard, { ...emptyCreditCard(), ErrorMessage: '' } as CreditCardEntry, creditCardToken)
  const customer = shallowReactive({ paymentpref: undefined as Preference | undefined, bankaccount: bank.entry, creditcard: card.entry })

  const hasIssue = computed(() => !!loaded.value && options.hasIssue(loaded.value))
  const hasBankAccount = computed(() => !!loaded.value?.StripeBankAccountToken && !hasIssue.value && !bank.entry.needs_validation)
  const hasCreditCard = computed(() => !!loaded.value?.StripeCreditCardToken && !hasIssue.value)
  const method = computed(() => (loaded.value && options.isManaged?.(loaded.value) ? undefined : customer.paymentpref?.PaymentMethod))
  const entersBankAccount = computed(() => method.value === 'bank account' && (editbankaccount.value || !hasBankAccount.value))
  const entersCreditCard = computed(() => method.value === 'credit card' && (editcreditcard.value || !hasCreditCard.value))

  /** A part of the form is judged from its first change on, and all of it once "Save" was pressed. */
  const frmCustomer = computed((): Complaints => {
    const { paymentpref } = customer
    if (!paymentpref || !loaded.value) return {}
    return {
      ...((wasSent.value || !isSame(base.loaded, paymentpref)) && options.CustomerValidate(paymentpref, loaded.value)),
      ...(entersBankAccount.value && (wasSent.value || bank.isBegun()) && ValidateBankAccount(bank.entry)),
      ...(entersCreditCard.value && (wasSent.value || card.isBegun()) && ValidateCreditCard(card.entry)),
    }
  })
  const isInvalid = computed(() => Object.values(frmCustomer.value).some(Boolean))

  keepEntries(() => bank.isBegun() || card.isBegun() || !isSame(base.loaded, customer.paymentpref))
  // The screen is kept while others show; the numbers must not be.
  onDeactivated(emptyEntries)

  return {
    customer,
    loaded,
    editcustomer,
    editbankaccount,
    editcreditcard,
    hasIssue,
    hasBankAccount,
    hasCreditCard,
    entersBankAccount,
    entersCreditCard,
    frmCustomer,
    isInvalid,
    receive,
    CustomerSave,
    CustomerEdit: () => void (editcustomer.value = true),
    /** Loads again, since a save without a reply may have gone through. */
    CustomerReset: () => close(loaded.value!),
    CustomerEditBankAccount() {
      editbankaccount.value = !editbankaccount.value
      bank.empty()
    },
    CustomerEditCreditCard() {
      editcreditcard.value = !editcreditcard.value
      card.empty()
    },
    async CustomerDismissIssue() {
      await maskedCall(`${area}\\DismissIssue`, {})
      await reload()
    },
  }

  /** Takes a newer state of the preference, and keeps what was typed. */
  function receive(stored: Preference) {
    customer.paymentpref = reactive(base.receive(toEdit(stored), customer.paymentpref)) as Preference
    loaded.value = stored
  }

  function emptyEntries() {
    bank.empty()
    card.empty()
    wasSent.value = false
  }

  function close(stored: Preference) {
    emptyEntries()
    editcustomer.value = editbankaccount.value = editcreditcard.value = false
    customer.paymentpref = undefined
    receive(stored)
    void reload()
  }

  async function CustomerSave() {
    wasSent.value = true
    if (isInvalid.value || isSaving) return
    // A block that opens after a failed save starts without messages.
    wasSent.value = false
    isSaving = true
    try {
      const lasts = noteContext()
      if (options.mayLose && !(await options.mayLose(customer.paymentpref!, loaded.value!))) return
      const tokens = await settleEntry()
      if (!tokens || !lasts()) return
      const now = await readToSave(() => maskedCall(`${area}\\GetPreference`, {}, { refusal: notSaved, onFailure: notSaved }))
      if (!now?.success || !lasts()) return
      const stored = now.payload!.paymentpref as Preference
      const paymentpref = { ...base.toSend(toEdit(stored), customer.paymentpref!), ...tokens } as never
      const reply = await maskedCall(`${area}\\SavePreference`, { paymentpref }, { changes })
      if (reply?.success) close(reply.payload as Preference)
    } finally {
      isSaving = false
    }
  }

  /** What the entry in view adds to the preference, where a colleague may have chosen another method; nothing when it was refused. */
  async function settleEntry() {
    if (entersCreditCard.value) {
      const StripeCreditCardToken = await card.token()
      return StripeCreditCardToken && { PaymentMethod: 'credit card', StripeCreditCardToken }
    }
    if (!entersBankAccount.value) return {}
    if (bank.entry.needs_validation) return (await verifyDeposits()) && {}
    const StripeBankAccountToken = await bank.token()
    return StripeBankAccountToken && { PaymentMethod: 'bank account', StripeBankAccountToken }
  }

  async function verifyDeposits() {
    const { deposit_amount_1: first, deposit_amount_2: second } = bank.entry
    bank.entry.ErrorMessage = ''
    if (first === null || second === null) return true
    const amounts = [first.toFixed(2), second.toFixed(2)]
    const reply = await maskedCall(`${area}\\VerifyBankAccount`, { amounts }, { quiet: true, onFailure: false })
    if (reply?.success) return true
    bank.entry.ErrorMessage = reply?.message || unanswered()
    if (reply) await reload()
    return false
  }
}
