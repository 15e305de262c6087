/*
 * Exchanges a typed bank account or card for a Stripe token. The two exported functions map an
 * entry to Stripe's field names, and `createToken` posts it as a form. A failed request becomes a
 * `refusal` text instead of an exception, which `useEntry` shows as the entry's message.
 */
import { inTime } from '#platform/http'
import { settings } from '#settings'
import { ungrouped, type BankAccountEntry, type CreditCardEntry } from './entries'

interface StripeReply {
  id?: string
  error?: { message?: string }
}

const unreached = 'The payment service could not be reached. Please check your connection and try again.'

/** The numbers go from here to Stripe alone. A failure is not reported, so that no report can hold them. */
async function createToken(kind: 'bank_account' | 'card', fields: Record<string, string | null>) {
  const body = new URLSearchParams({ key: settings.stripe.publicKey })
  // Stripe expects nested names, so a card's `exp_month` is sent as `card[exp_month]`. Null
  // becomes an empty value.
  for (const [name, value] of Object.entries(fields)) body.set(`${kind}[${name}]`, value?.trim() ?? '')
  const reply = await inTime(60_000, async (signal) => {
    const answer = await fetch(`${settings.stripe.address}/v1/tokens`, { method: 'POST', body, credentials: 'omit', signal })
    // The HTTP status isn't checked, because Stripe explains a refusal in the JSON body.
    return (await answer.json()) as StripeReply | null
  }).catch(() => null)
  // Without an ID, Stripe's own message is preferred; a lost connection or an unreadable answer
  // leaves null and gives `unreached`.
  return reply?.id ? { token: reply.id } : { refusal: reply?.error?.message || unreached }
}

export const bankAccountToken = (entry: BankAccountEntry) =>
  createToken('bank_account', {
    country: 'US',
    currency: 'usd',
    account_holder_type: entry.account_holder_type,
    account_holder_name: entry.account_holder_name,
    routing_number: ungrouped(entry.routing_number),
    account_number: ungrouped(entry.account_number),
  })

export const creditCardToken = (entry: CreditCardEntry) =>
  createToken('card', {
    name: entry.name,
    number: ungrouped(entry.number),
    exp_month: entry['exp-month'],
    exp_year: entry['exp-year'],
    cvc: entry.cvc,
  })
