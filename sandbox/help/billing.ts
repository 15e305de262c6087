/*
 * Holds the help texts on billing, contracts and escrow, keyed by topic. Each entry passes a
 * heading, one question and its answer to `brief`, in that order; as these are all strings,
 * swapped ones would still compile.
 */
import { brief, type Help } from './sample'

/**
 * A key with `-internal` is an entry of its own: `escrow-preferences` and
 * `escrow-preferences-internal` share no text, so a change to one leaves the other as it is.
 */
export const help: Help = {
  'org-billing': brief(
    'Billing',
    'How can we pay?',
    'By check after an invoice, out of your escrow account, by bank transfer or by card. A new bank account gets two small deposits; enter them here to confirm that it is yours.',
  ),
  'billing-plan-internal': brief(
    'Billing Plans',
    'Why are some prices purple?',
    'The plan takes them from another one. A grandfathered plan can be kept, but not chosen again once it was left.',
  ),
  'special-invoice-internal': brief(
    'Special Invoices',
    'When does a special invoice count?',
    'At once: it stands in the list and in the balance due. A negative line is a credit.',
  ),
  'contracts-internal': brief('Contracts', 'Who sees the contracts?', 'Only our staff. They change nothing that is billed.'),
  'escrow-preferences': brief(
    'Escrow',
    'What is the escrow account for?',
    'Direct deposits, donations and orders in the mall are paid out of it. You choose here how it is filled.',
  ),
  'escrow-prefs-pending-payments': brief(
    'Pending Payments',
    'Why are payments pending?',
    'Some members have earned rewards, but have not linked a bank account yet. They are paid once they have.',
  ),
  'escrow-preferences-internal': brief(
    'Automatic Escrow Invoices',
    'What does the utilization multiplier do?',
    'It is the share of the possible rewards that the desired balance is to cover.',
  ),
}
