import type { Individual } from '#contract/Menu'

/** Opens what an organisation's administrators work with. */
export const orgAdmin = [
  'org-admin',
  'admin-reporting',
  'admin-reporting-file-upload',
  'challenge-management',
  'event-management',
  'survey-management',
  'surveys-reports',
  'is-reports',
  'chat-moderation',
  'edit-resources',
]

/** The rights that no organisation gives: those of a partner's administrator and of our staff. */
export const furtherRights = ({ EmployeePermissionList }: Pick<Individual, 'EmployeePermissionList'>) =>
  (EmployeePermissionList ?? []).filter((right) => !orgAdmin.includes(right))

export const staff = [
  ...orgAdmin,
  'partner-admin',
  'kestrova-admin',
  'kestrova-admin-tools',
  'kestrova-workstation-docs',
  'kestrova-workstation-whitelist',
  'kestrova-gift-orders',
  'manage-orgs',
  'manage-users',
  'change-billing-plan',
  'change-commissions',
  'view-commissions',
  'change-discounts',
  'refund-escrow',
  'edit-plan-internal',
  'edit-help-item-internal',
  'edit-fulfillment-defaults-internal',
]
