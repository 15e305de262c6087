/*
 * Tables the administration screens by state name, in the form that `registerScreens` takes.
 * `kept` gives a screen its permission and keeps it while others show; `organization` and
 * `product` narrow that down for the screens of one organization, and `rebuilt` reverses the
 * keeping. `completed` in the register looks each state up by its name and adds address, title,
 * view, stickiness and permission to its record. On mobile it takes only address and title from
 * here, so the other members have no effect there.
 */
import type { Permission } from '#contract/access'
import type { Screen, Screens } from './register'

/** Screens of those who run a programme keep what was typed and filtered while others show. */
const kept = (permission: Permission, url: string, title: string, more: Partial<Screen> = {}): Screen => ({
  url,
  title,
  sticky: true,
  permission,
  ...more,
})
/**
 * Leaving `more` out passes undefined on, for which `kept` falls back to an empty record. Whatever
 * `more` holds is spread last and wins over the defaults, the permission included.
 */
const organization = (url: string, title: string, more?: Partial<Screen>) => kept('org-admin', url, title, more)
/**
 * The part of the view's name after the prefix is given apart from the state's name, because the
 * two can differ: the state that ends in "myhealth" fills `companysettings_products_healthcard`.
 * There is no `more` here, so each product screen is kept and asks for "org-admin".
 */
const product = (url: string, title: string, view: string) => organization(url, title, { view: `companysettings_products_${view}` })
/**
 * Works in `kept` because `more` is spread after `sticky: true`. In an entry written out in full
 * it also overrules the class file, since `completed` falls back on the file's value with `??`,
 * which lets false stand. Use it where a screen must not come back with the state of its last
 * visit, for instance because its address names another record.
 */
const rebuilt = { sticky: false }
const newSource = { view: 'authsource_create', ...rebuilt }
/**
 * Both edit screens carry `:authSourceID` in their address, and building them anew keeps one
 * source's form from showing for the next.
 */
const storedSource = { view: 'authsource_edit', ...rebuilt }

/**
 * The keys must equal the names of the registered states, since a state without an entry here gets
 * nothing from this table. Their order counts too: by default `registerScreens` hands them on as
 * listed, and a state whose parent is in the table stands below it. Addresses add up along the
 * names, so `app.companysettings.sso.edit` ends in "/company-settings/sso/edit/:authSourceID",
 * except where "^" begins a whole one. Without a `view` the last part of the name serves:
 * `app.manage_users` fills `manage_users@app`. Entries without a `permission`, such as
 * `app.challenges.create`, leave the entry check to the class file's own `allowed`.
 */
export const administrationScreens: Screens = {
  'app.manage_organizations': kept('partner-admin', '/manage-organizations', 'Organizations'),
  'app.partnersettings': kept('partner-admin', '/partner-settings', 'Partner Settings'),
  'app.partnersettings.profile': kept('partner-admin', '/profile', 'Partner Profile', { view: 'partnersettings_profile' }),
  'app.partnersettings.sso': kept('partner-admin', '/sso', 'Single Sign-On', { view: 'partnersettings_sso' }),
  'app.partnersettings.sso.create': kept('partner-admin', '/new', 'New Single Sign-On Source', newSource),
  'app.partnersettings.sso.edit': kept('partner-admin', '/edit/:authSourceID', 'Single Sign-On Source', storedSource),

  'app.implementation': organization('/implementation', 'Implementation'),
  'app.manage_users': organization('/manage-users', 'Manage Users'),
  'app.eligibility_upload': organization('/eligibility-upload', 'Eligibility Upload'),
  'app.eligibility_uploadreview': organization('/eligibility-upload/review/:eligibilityFileID', 'Review Eligibility File Upload', rebuilt),
  'app.custom_eligibility_endpoints': kept('kestrova-admin-tools', '/custom-eligibility-endpoints', 'Custom Eligibility Endpoints'),
  'app.marketing': organization('/communications', 'Communications', { view: 'communications' }),
  'app.billing': organization('/billing', 'Billing'),
  'app.escrow': organization('/escrow', 'Escrow'),

  'app.addactivityadminreport': {
    url: '/add-activity/admin-report/:activitytypeid',
    view: 'addactivity_adminreport',
    title: 'Admin Report Activity',
  },
  'app.addactivityreview': {
    url: '/add-activity/review/:activityFileIDLong',
    view: 'addactivity_review',
    title: 'Admin Report Activity',
    ...rebuilt,
  },
  'app.challenges.create': { url: '/new', view: 'challenges_create@app', title: 'New Challenge' },
  'app.challenges.edit': { url: '/edit/:challengeIDLong', view: 'challenges_edit@app', title: 'Edit Challenge' },
  'app.events.create': { url: '/new', view: 'events_create@app', title: 'New Event', permission: 'event-management' },
  'app.events.edit': { url: '/edit/:eventSeriesIDLong', view: 'events_edit@app', title: 'Edit Event', permission: 'event-management' },
  'app.surveys.create': { url: '/new', view: 'survey_create@app', title: 'New Survey', permission: 'survey-management' },
  'app.surveys.edit': { url: '/edit/:surveyIDLong', view: 'survey_edit@app', title: 'Edit Survey', permission: 'survey-management' },
  'app.myhealth.create': { url: '/new', view: 'myhealth_create@app', title: 'New Health Assessment', permission: 'survey-management' },
  'app.myhealth.edit': {
    url: '/edit/:surveyIDLong',
    view: 'myhealth_edit@app',
    title: 'Edit Health Assessment',
    permission: 'survey-management',
  },

  'app.companysettings': organization('/company-settings', 'Settings'),
  'app.companysettings.profile': organization('/profile', 'Organization Profile', { view: 'companysettings_profile' }),
  'app.companysettings.contacts': organization('/contacts', 'Contact Info', { view: 'companysettings_contacts' }),
  'app.companysettings.deactivate': organization('/deactivate', 'Deactivation', { view: 'companysettings_deactivate' }),
  'app.companysettings.integrations': organization('/integrations', 'Integrations', { view: 'companysettings_integrations' }),
  'app.companysettings.provider': organization('/integration/:integrationID?returned', 'Integration', {
    view: 'companysettings_integrations_provider',
    ...rebuilt,
  }),
  'app.companysettings.login': organization('/login-settings', 'Login Settings', { view: 'companysettings_login' }),
  'app.companysettings.sso': organization('/sso', 'Single Sign-On', { view: 'companysettings_sso' }),
  'app.companysettings.sso.create': organization('/new', 'New Single Sign-On Source', newSource),
  'app.companysettings.sso.edit': organization('/edit/:authSourceID', 'Single Sign-On Source', storedSource),
  'app.companysettings.sftp': organization('/sftp', 'SFTP', { view: 'companysettings_sftp' }),
  'app.companysettings.sftp.pagetwo': organization('/setup', 'Setup SFTP', { view: 'companysettings_sftp_new' }),
  'app.companysettings.communicationorgprefs': organization('^/communication-org-preferences/:tab', 'Communication Preferences', {
    view: 'companysettings_communicationorgprefs',
  }),
  'app.companysettings.products': organization('/products', 'Products', { view: 'companysettings_products' }),
  'app.companysettings.products.challenges': product('/challenges', 'Challenges', 'challenges'),
  'app.companysettings.products.corporaterates': product('/corporate-rates', 'Corporate Rates and Deals', 'corporaterates'),
  'app.companysettings.products.events': product('/events', 'Events', 'events'),
  'app.companysettings.products.goals': product('/goals', 'Goals', 'goals'),
  'app.companysettings.products.learn': product('/learn', 'Learn', 'learn'),
  'app.companysettings.products.myhealth': product('/my-health', 'My Health', 'healthcard'),
  'app.companysettings.products.requirements': product('/requirements', 'Requirements', 'requirements'),
  'app.companysettings.products.resources': product('/resources', 'Resources', 'resources'),
  'app.companysettings.products.rewards': product('/rewards?tab', 'Rewards', 'rewards'),
  'app.companysettings.products.surveys': product('/surveys', 'Surveys', 'surveys'),

  'app.reports': organization('/reports', 'Reports'),
  'app.reports.individuals': organization('/individuals', 'Individuals Report', { view: 'reports_individuals' }),
  'app.reports.requirements': organization('/requirements', 'Requirements Report', { view: 'reports_requirements', ...rebuilt }),
  'app.reports.requirement': organization('/requirements/:challengeIDLong', 'Requirement Report', {
    view: 'reports_requirement',
    ...rebuilt,
  }),
  'app.reports.activities': organization('/activities', 'Activities Report', { view: 'reports_activities' }),
  'app.reports.usage': organization('/usage', 'Usage Report', { view: 'reports_usage' }),
  'app.reports.rewards': organization('/rewards', 'Rewards Report', { view: 'reports_rewards' }),
  'app.reports.disbursements': organization('/disbursements', 'Disbursements Report', { view: 'reports_disbursements' }),
  'app.reports.approvals': organization('/approvals', 'Approvals Report', { view: 'reports_approvals' }),
  'app.reports.challenges': organization('/challenges', 'Challenges Report', { view: 'reports_challenges' }),
  'app.reports.events': organization('/events', 'Events Report', { view: 'reports_events' }),
  'app.reports.surveys': organization('/surveys', 'Surveys Report', { view: 'reports_surveys' }),
  'app.reports.survey': organization('/surveys/:surveyIDLong', 'Survey Report', { view: 'reports_survey', ...rebuilt }),
  'app.reports.healthcard': organization('/healthcard', 'HealthCard Report', { view: 'reports_healthcard', ...rebuilt }),
  'app.reports.custom': organization('/custom', 'Custom Reports', { view: 'reports_custom', ...rebuilt }),
}
