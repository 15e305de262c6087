/*
 * Builds the staff's screens from one table of lists, so that a new list needs only a new row. A
 * row becomes a screen under `workstation` at its own name, and a row with an item also becomes a
 * second screen, whose address ends in the item's key. The survey editor has a longer address that
 * doesn't fit this pattern, so it is written out after the built ones.
 */
import type { Screens } from './register'

/** The staff's lists, each with the screen of one item where it has one: state, title, then the item's name, view and key. */
const lists: [name: string, title: string, item?: string, view?: string, key?: string][] = [
  ['individual_search', 'Individual Search'],
  ['docs', 'Docs', 'envelope', 'envelope', 'EmployeeDocEnvelopeID'],
  ['biometric_forms', 'Biometric Forms', 'form_lines', 'form_lines', 'EmployeeBiometricFormID'],
  ['whitelist', 'Add/Update Whitelist', 'item', 'whitelist_item', 'ActivityWhitelistID'],
  ['manual_activities', 'Manual Activities', 'activity', 'manual_activity', 'ManualActivityID'],
  ['discounts', 'Discounts', 'item', 'discount_affiliate_item', 'DiscountAffiliateID'],
  ['help', 'Help Content', 'item', 'help_item', 'HelpContentID'],
  ['manual_email', 'Manual Email', 'item', 'manual_email_item', 'ManualEmailID'],
  ['activity_types', 'Activity Types', 'item', 'activity_type_item', 'ActivityTypeID'],
  ['qr_codes', 'QR Codes', 'item', 'qr_code_item', 'AppQRCodeID'],
  ['plan_templates', 'Plan Templates', 'item', 'plan_template_item', 'PlanTemplateID'],
  ['challenge_strategies', 'Challenge Strategies', 'item', 'challenge_strategy_item', 'ChallengeStrategyID'],
  ['challenge_templates', 'Challenge Templates', 'item', 'challenge_template_item', 'ChallengeTemplateID'],
  ['health_tags', 'Health Tags', 'item', 'health_tag_item', 'HealthTagID'],
  ['learn_content', 'Learn Content', 'item', 'learn_content_item', 'LearnContentID'],
  ['recommendations', 'Recommendations', 'item', 'recommendation_item', 'RecommendationID'],
  ['integrations', 'Integrations', 'item', 'integration_item', 'IntegrationID'],
  ['wishlist_proposals', 'Wishlist Proposals', 'item', 'wishlist_proposal_item', 'WishlistProposalID'],
  ['wishlist_items', 'Wishlist Items', 'item', 'wishlist_item_item', 'WishlistItemID'],
  ['wishlist_types', 'Wishlist Types', 'item', 'wishlist_type_item', 'WishlistTypeID'],
  ['apps_devices', 'Apps and Devices', 'item', 'app_device_item', 'ID'],
]

/**
 * The same string goes on the lists, their items and the survey editor, so a change here reaches
 * them together.
 */
const permission = 'kestrova-admin-tools'

/**
 * The row `docs` gives `docs` at `/docs` with the view `workstation_docs`, and `docs.envelope` at
 * `/:EmployeeDocEnvelopeID` with the view `envelope` just as the row has it. `individual_search`
 * has no item and gives one screen. Names become keys of one object, so a repeated name would
 * silently replace the earlier row.
 */
export const workstationScreens: Screens = {
  ...Object.fromEntries(
    lists.flatMap(([name, title, item, view, key]) => [
      // Console screens have some of these names too, so the views have a prefix.
      [name, { parent: 'workstation', url: `/${name}`, view: `workstation_${name}`, title, permission, sticky: true }],
      ...(item ? [[`${name}.${item}`, { url: `/:${key}`, view, title, permission }] as const] : []),
    ]),
  ),
  'workstation.surveys.edit': {
    parent: 'workstation',
    url: '/surveys/edit/:surveyIDLong',
    view: 'workstation_survey_edit',
    title: 'Edit Survey',
    permission,
  },
}
