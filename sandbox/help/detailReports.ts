/*
 * Explains the reports on approvals, earnings, disbursements and requirements, and the custom
 * reports and exports. Each panel answers the one question that its figures are likely to raise,
 * and `index.ts` turns the exported object into records.
 */
import { brief, type Help } from './sample'

/**
 * The answers keep apart figures that look alike. Earnings go by when something was earned and
 * disbursements by payout, so their sums for the same month can differ. Past approvals go by the
 * day of the decision: a submission sent on the 30th and approved on the 2nd counts on the 2nd.
 */
export const help: Help = {
  'report-pending-approvals': brief(
    'Pending Approvals',
    'Who decides on these?',
    'The approver named in the row, who finds the submission on their dashboard.',
  ),
  'report-past-approvals': brief(
    'Past Approvals',
    'What is counted?',
    'Each approved submission once, on the day of the decision. Denied ones are left out.',
  ),
  'reports-individualearnings': brief(
    'Individual Earnings',
    'Why do the amounts differ from what was paid?',
    'Rewards are paid some time after they are earned. To pay your people, use the disbursements report.',
  ),
  'report-disbursements': brief(
    'Disbursements Report',
    'What is a disbursement?',
    'One payout of rewards in one way, such as a payroll run. Its file lists whom to pay.',
  ),
  'report-requirements': brief(
    'Requirements Report',
    'Who has met a requirement?',
    'Whoever has reached its target in each of its periods.',
  ),
  'report-custom': brief(
    'Custom Reports',
    'How do we get a report of our own?',
    'Tell our support what you would like to see, and we will set it up here.',
  ),
  'report-custom-exports': brief(
    'Custom Exports',
    'What does this list hold?',
    'The files that were produced for your organization, and to whom they went.',
  ),
  'custom-exports-internal': brief('Custom Export Preferences', 'When is an export produced?', 'On its schedule, while it is active.'),
}
