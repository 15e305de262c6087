/*
 * Gives the help for an organization's and a partner's own pages, from profile and support to
 * integrations, SFTP, products and rewards plans. The panels are single questions built by
 * `brief`, and one of them is shared by two pages. `index.ts` reads the exported object and makes
 * the records from it.
 */
import { brief, type Help } from './sample'

/**
 * One panel object serves the organization's and the partner's support page, so an edit here
 * reaches both. They still become separate records, because content IDs are computed from the key
 * and not from the text.
 */
const support = brief('Support Settings', 'Who is the account manager?', 'The one of our staff who looks after this customer.')

/**
 * The answers may hold markup, as the `code` element around the SSH command shows, so a literal
 * angle bracket has to be written as an entity. The two plan panels draw limits that are easy to
 * mix up. An edit follows the PlanID while a removal does not: with three groups on one PlanID, an
 * edit changes all three, and a removal leaves the plan with the other two. Recalculating touches
 * unpaid activities of this plan year only.
 */
export const help: Help = {
  'org-profile': brief('Organization Profile', 'Where do name and logo show?', 'In the header here, and in the app of your people.'),
  'company-support-settings-internal': support,
  'partner-support-settings-internal': support,
  'partner-settings-profile': brief('Partner Profile', 'Whose record is this?', 'Your own. Each organization has a profile of its own.'),
  'manage-orgs': brief(
    'Organizations',
    'What happens when I add one?',
    'It starts inactive, with one user group. Its first administrator gets an email with a link to choose a password.',
  ),
  'org-integrations': brief(
    'Integrations',
    'How is one connected?',
    'On the page of its provider, with a key from the provider, or by our support team. Each integration says which.',
  ),
  'sftp-firstpage': brief(
    'SFTP',
    'What is SFTP for?',
    'Your systems can send us files and fetch ours without anybody signing in. All you need is an SSH key.',
  ),
  'sftp-secondpage': brief(
    'SSH keys',
    'Where do I get a key?',
    'Run <code>ssh-keygen -t ed25519</code> and paste the one line of the file that ends in .pub. Keep the other file to yourself.',
  ),

  'og-products': brief('Products', 'Who has a product?', 'Everybody in a user group with a check mark under it. "Edit" changes that.'),
  'org-rewards': brief('Rewards', 'How do I change a plan?', 'Please ask your account manager. You can read the plan of each group here.'),
  'featureset-internal': brief('User groups', 'What does a new group have?', 'Every product but requirements and rewards.'),
  'featureset-changes-internal': brief('Changes', 'Where do the rows come from?', 'Each save of a group adds one. You can add notes too.'),
  'challenge-billing-internal': brief('Billing on demand', 'What does it change?', 'Each challenge is billed by itself.'),
  'org-challenge-strategies': brief('Challenge Strategies', 'How do I attach one?', 'Create a row with its ID from the workstation.'),
  'rewards-plan-recalc-internal': brief(
    'Recalculating',
    'What is recalculated?',
    'Every unpaid activity of this plan year, by the plans as they are saved. What was paid stays, and so do earlier years.',
  ),
  'edit-plan-internal': brief(
    'Rewards plans',
    'Whom does an edit reach?',
    'Every group with the same PlanID. A removal reaches one group.',
  ),
}
