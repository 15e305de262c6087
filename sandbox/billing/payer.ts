/*
 * Keeps how a payer pays: the chosen method, and a bank account and a card that can both be
 * connected at once. `methodComplaint` has to come before `takeMethod`, which sets the method
 * without checking it. Verifying deposits concerns the bank account whatever the method, while
 * issues are those of the source that the method charges.
 */
import { waitsForDeposits, type PaymentMethod, type PaymentPreference } from '#contract/Payments'
import { connect, sources, verify, type Source } from '../data/stripe'
import { ok, refuse } from '../server/answers'

/** What an organisation's billing and its escrow each know of how it pays. */
export interface Payer extends Pick<PaymentPreference, 'PaymentMethod' | 'PaymentTerms' | 'StatusMessage'> {
  bank?: Source
  card?: Source
}

export const usualTerms = 30

/**
 * A method that isn't listed here needs no connected source and has no issue to report.
 */
const kinds: Partial<Record<PaymentMethod, Source['kind']>> = { 'bank account': 'bank', 'credit card': 'card' }

/**
 * A card that is still connected doesn't count while the method is the bank account, and the other
 * way round.
 */
function chargedSource(payer?: Payer) {
  const kind = payer?.PaymentMethod && kinds[payer.PaymentMethod]
  return kind ? payer[kind] : undefined
}

export const issueOf = (payer?: Payer) => chargedSource(payer)?.issue

/**
 * Without a payer, the method, terms and tokens are sent as null.
 */
export const payerAsSent = (payer: Payer = {}): PaymentPreference => ({
  PaymentMethod: payer.PaymentMethod ?? null,
  PaymentTerms: payer.PaymentTerms ?? null,
  StatusMessage: payer.StatusMessage ?? null,
  StripeBankAccountToken: payer.bank?.token ?? null,
  StripeBankAccountLiveStatus: payer.bank?.status ?? null,
  BankAccountLastFour: payer.bank?.lastFour ?? null,
  StripeCreditCardToken: payer.card?.token ?? null,
  CreditCardLastFour: payer.card?.lastFour ?? null,
  IsUserDismissableIssue: !!issueOf(payer)?.isDismissable,
})

/** What a save brings for its method that has never been connected. */
function newSource({ PaymentMethod, StripeBankAccountToken, StripeCreditCardToken }: PaymentPreference) {
  const kind = PaymentMethod && kinds[PaymentMethod]
  // A method without a kind looks up the card's token here, but then fails the comparison of kinds
  // below.
  const source = sources.current.get((kind === 'bank' ? StripeBankAccountToken : StripeCreditCardToken) ?? '')
  return source && source.kind === kind && !source.isUsed ? source : undefined
}

/** Why the payer can't go over to the method that was sent. */
export function methodComplaint(payer: Payer, sent: PaymentPreference, offered: PaymentMethod[]) {
  const method = sent.PaymentMethod
  if (!method) return 'Payment Type is required'
  // The present method may stay even if it is no longer offered.
  if (method !== payer.PaymentMethod && !offered.includes(method)) return 'This payment type is not available.'
  const kind = kinds[method]
  // A source of this kind from before is enough; a new one is needed only where there is none.
  return kind && !payer[kind] && !newSource(sent) ? `Please connect a ${method}.` : undefined
}

export function takeMethod(payer: Payer, sent: PaymentPreference) {
  payer.PaymentMethod = sent.PaymentMethod
  const source = newSource(sent)
  // Replaces the source of its own kind alone. Without a new one, what was connected before stays.
  if (source) payer[source.kind] = connect(source)
}

export function verifyDeposits(payer: Payer | undefined, amounts: string[]) {
  const bank = payer?.bank
  // Comes first, so that repeating a finished verification succeeds instead of being refused.
  if (bank?.status === 'verified') return ok<undefined>()
  if (!bank || !waitsForDeposits(bank.status)) return refuse('No bank account waits for its deposits.')
  return verify(bank, amounts) ? ok<undefined>() : refuse('These amounts do not match the deposits.')
}

export function dismissIssue(payer: Payer | undefined) {
  const source = chargedSource(payer)
  if (source?.issue && !source.issue.isDismissable) return refuse('This problem can not be dismissed.')
  // Without a source or an issue this does nothing, and the answer is still ok.
  delete source?.issue
  return ok<undefined>()
}
