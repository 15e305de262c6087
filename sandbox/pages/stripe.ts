/*
 * Plays the payment service's token endpoint and lists the deposits that new bank accounts wait
 * for. A request passes the key check first, then counts as a card if it has a card number and as
 * a bank account otherwise; tokenFor gets only the last four digits of either.
 */
import { isCardNumber, waitsForDeposits } from '#contract/Payments'
import { IsValidRoutingNumber } from '#contract/RewardSettings'
import { settings } from '#settings'
import { sources, tokenFor } from '../data/stripe'
import { escapeHtml } from '../tools/escapeHtml'
import type { PageCall } from './index'

const json = (status: number, body: object) => ({ status, type: 'application/json', data: JSON.stringify(body) })
const refused = (message: string, status = 402) => json(status, { error: { message } })

/** Numbers that end like this are refused. */
const unknown = '0000'

export const stripe = {
  '/sandbox/stripe/v1/tokens': ({ form }: PageCall) => {
    if (form.get('key') !== settings.stripe.publicKey) return refused('This is no valid key.', 401)
    const card = form.get('card[number]')
    // Null means that no card field was sent. An empty card number is still a card, and is
    // declined rather than read as a bank account.
    if (card !== null) {
      if (!isCardNumber(card) || card.endsWith(unknown)) return refused('Your card was declined.')
      return json(200, { id: tokenFor('card', form.get('card[name]') ?? '', card.slice(-4)).token })
    }
    const field = (name: string) => form.get(`bank_account[${name}]`) ?? ''
    const account = field('account_number')
    if (!IsValidRoutingNumber(field('routing_number')) || !account || account.endsWith(unknown))
      return refused('The bank does not know this account.')
    return json(200, { id: tokenFor('bank', field('account_holder_name'), account.slice(-4)).token })
  },
}

/** What the holders of new bank accounts would read on their statements. */
export function depositsList() {
  // Sources whose status doesn't wait for deposits are left out, so the rest are taken to have
  // them. Deposits of 32 and 45 would read "$32 and $45".
  const items = [...sources.current.values()]
    .filter(({ status }) => waitsForDeposits(status))
    .map(({ holder, lastFour, deposits }) => `<li>${escapeHtml(`${holder}, ending in ${lastFour}`)}: $${deposits!.join(' and $')}</li>`)
  return items.length ? `<aside><h2>Deposits that verify a bank account</h2><ul>${items.join('')}</ul></aside>` : ''
}
