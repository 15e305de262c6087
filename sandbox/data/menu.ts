/*
 * Builds the navigation menus as nested plain objects: up to three groups for a signed-in person,
 * and a separate fixed menu for staff work. The main builder takes two people, because the rights
 * of the one signed in decide which groups appear and how they are headed, while the features of
 * the member acted as decide the member entries. Small helpers supply default fields and drop
 * entries whose condition fails. Nothing is cached here, so each call reflects the current rights,
 * features and set-up state.
 */
import type { Individual, MenuGroup, MenuItem, Organization } from '#contract/Menu'
import { hasMall } from '../payouts/accounts'
import { isKeptElsewhere } from './eligibility'
import { isInSetUp } from './implementation'
import { iconUrl } from '../server/content'
import { may } from '../server/who'

/**
 * Gives an entry shown and enabled everywhere unless told otherwise. The extra fields are spread
 * last, so they override the defaults: passing phoneOnly turns ShowOnWeb off and leaves
 * ShowOnMobile on.
 */
const entry = (Name: string, StateName: MenuItem['StateName'], symbol: string, more: Partial<MenuItem> = {}): MenuItem => ({
  Name,
  StateName,
  IconUrl: iconUrl(symbol),
  ShowOnMobile: true,
  ShowOnWeb: true,
  isEnabled: true,
  ...more,
})
/**
 * These fragments are copied into entries by spreading, so one object can serve many entries
 * without tying them together.
 */
const consoleOnly = { ShowOnMobile: false }
const phoneOnly = { ShowOnWeb: false }
/**
 * Without the const assertion the value would widen to a plain string and lose its literal type.
 */
const notifies = { BadgeType: 'notification' } as const
/**
 * Returns a list in either case, so callers can spread it in place: a falsy flag, including a
 * missing one, adds nothing and leaves the order of the other entries intact. One flag can govern
 * several entries, as with Discounts and Gym Rates.
 */
const offered = (flag: unknown, ...items: MenuItem[]) => (flag ? items : [])

/** The member's own menu: what the programme offers. */
function memberEntries({ FeatureSet = {} as NonNullable<Individual['FeatureSet']>, AllowDevices, IsMallClosed }: Individual): MenuItem[] {
  // A member without a FeatureSet gets the empty default, so the flagged entries fall away while
  // Dashboard, Add Activity, Timeline, Resources, My Account and Help remain. Apps & Devices hangs
  // on a field of the member, not of the FeatureSet. The mall needs both the benefit and a mall
  // that is not closed, and menuFor may still remove it afterwards.
  return [
    entry('Dashboard', 'app.dashboard', 'home', { DefaultStatePriority: 50, ...notifies }),
    ...offered(FeatureSet.AllowBenefit, entry('My Rewards', 'app.rewards', 'redeem', notifies)),
    entry('Add Activity', 'app.addactivity', 'add_circle', {
      OtherStateNames: [
        'app.addactivitymethod',
        'app.addactivityselfreport',
        'app.addactivitydocupload',
        'app.addactivityadminreport',
        'app.addactivityreview',
      ],
    }),
    ...offered(
      FeatureSet.AllowChallenges,
      entry('My Challenges', 'app.challenges', 'trophy', { OtherStateNames: ['app.challenge'], ...notifies }),
    ),
    ...offered(
      FeatureSet.AllowGoals,
      entry('My Goals', 'app.goals', 'flag', { OtherStateNames: ['app.goal', 'app.goalscreate', 'app.goalscreatenew'] }),
    ),
    ...offered(
      FeatureSet.AllowRequirements,
      entry('My Requirements', 'app.requirements', 'checklist', { OtherStateNames: ['app.requirement'] }),
    ),
    ...offered(FeatureSet.AllowEvents, entry('Events', 'app.events', 'event', { OtherStateNames: ['app.event'], ...notifies })),
    ...offered(FeatureSet.AllowHealthcard, entry('My Health', 'app.myhealth', 'cardiology')),
    ...offered(
      FeatureSet.AllowSurveys,
      entry('Surveys', 'app.surveys', 'assignment', { OtherStateNames: ['app.survey', 'app.surveyresults'], ...notifies }),
    ),
    entry('Timeline', 'app.timeline', 'history'),
    ...offered(
      FeatureSet.AllowLearn,
      entry('Learn', 'app.learn', 'menu_book', { OtherStateNames: ['app.learnitem', 'app.learnmytopics'] }),
    ),
    ...offered(
      FeatureSet.AllowBenefit && !IsMallClosed,
      entry('Rewards Mall', 'app.rewardsmall', 'storefront', { OtherStateNames: ['app.rewardsmalldetails', 'app.rewardsmallorder'] }),
    ),
    ...offered(
      FeatureSet.AllowDiscounts,
      entry('Discounts', 'app.discounts', 'sell', { OtherStateNames: ['app.discount'] }),
      entry('Gym Rates', 'app.corporate_rates', 'map'),
    ),
    entry('Resources', 'app.resources', 'folder_open'),
    ...offered(AllowDevices, entry('Apps & Devices', 'app.devices', 'watch')),
    entry('My Account', 'app.account', 'account_circle', { OtherStateNames: ['app.communicationprefs'] }),
    entry('Help', 'app.help', 'help', phoneOnly),
  ]
}

/**
 * These become the children of the Settings entry. A function rather than a constant, so every
 * menu gets objects of its own.
 */
const settingsEntries = () => [
  entry('Organization Profile', 'app.companysettings.profile', 'domain', consoleOnly),
  entry('Contact Info', 'app.companysettings.contacts', 'contacts', consoleOnly),
  entry('Products', 'app.companysettings.products', 'category', consoleOnly),
  entry('Communications', 'app.companysettings.communicationorgprefs', 'notifications', consoleOnly),
  entry('Login', 'app.companysettings.login', 'login', consoleOnly),
  entry('Manage Single Sign On', 'app.companysettings.sso', 'key', consoleOnly),
  entry('Integrations', 'app.companysettings.integrations', 'hub', { ...consoleOnly, OtherStateNames: ['app.companysettings.provider'] }),
  entry('SFTP Settings', 'app.companysettings.sftp', 'folder_shared', consoleOnly),
  entry('Deactivation', 'app.companysettings.deactivate', 'block', consoleOnly),
]

/** What runs an organisation's programme. */
function organizationEntries(real: Individual, { EmployerID }: Organization): MenuItem[] {
  // Asked of the person signed in, not of the member acted as, so staff keep their extra entries
  // whichever member they act for.
  const isStaff = may(real, 'kestrova-admin-tools')
  // Nested under the Reports entry below, which also has a state of its own.
  const reports = [
    entry('Individuals', 'app.reports.individuals', 'person', consoleOnly),
    entry('Activities', 'app.reports.activities', 'directions_run', consoleOnly),
    entry('Usage', 'app.reports.usage', 'monitoring', consoleOnly),
    entry('Rewards', 'app.reports.rewards', 'redeem', consoleOnly),
    entry('Disbursements', 'app.reports.disbursements', 'payments', consoleOnly),
    entry('Approvals', 'app.reports.approvals', 'fact_check', consoleOnly),
    entry('Challenges', 'app.reports.challenges', 'trophy', consoleOnly),
    entry('Requirements', 'app.reports.requirements', 'checklist', { ...consoleOnly, OtherStateNames: ['app.reports.requirement'] }),
    entry('Events', 'app.reports.events', 'event', consoleOnly),
    entry('Surveys', 'app.reports.surveys', 'assignment', { ...consoleOnly, OtherStateNames: ['app.reports.survey'] }),
    entry('HealthCard', 'app.reports.healthcard', 'cardiology', consoleOnly),
    entry('Custom', 'app.reports.custom', 'tune', consoleOnly),
  ]
  // Implementation carries priority 9 while the organisation is in set-up and 20 afterwards, which
  // moves it from one side of Manage Users, at 10, to the other. Keep that 10 between the two
  // values when changing any of them. The file upload goes away where eligibility is kept
  // elsewhere, except for staff.
  const items = [
    entry('Implementation', 'app.implementation', 'rule', { ...consoleOnly, DefaultStatePriority: isInSetUp(EmployerID) ? 9 : 20 }),
    entry('Manage Users', 'app.manage_users', 'group', {
      ...consoleOnly,
      DefaultStatePriority: 10,
      BadgeType: 'warning',
      BadgeIcon: 'icon-warning',
    }),
    ...offered(
      isStaff || !isKeptElsewhere(EmployerID),
      entry('Eligibility File Upload', 'app.eligibility_upload', 'upload_file', {
        ...consoleOnly,
        OtherStateNames: ['app.eligibility_uploadreview'],
        UISrefOpts: 'reload: true',
      }),
    ),
    entry('Communications', 'app.marketing', 'campaign', consoleOnly),
    entry('Reports', 'app.reports', 'analytics', { ...consoleOnly, items: reports }),
    entry('Settings', 'app.companysettings', 'settings', { ...consoleOnly, items: settingsEntries() }),
    entry('Billing Preferences', 'app.billing', 'receipt_long', consoleOnly),
    entry('Escrow Preferences', 'app.escrow', 'account_balance', consoleOnly),
    entry('Feature Requests', 'app.wishlistitems', 'lightbulb', consoleOnly),
  ]
  // Pushed after the list is built, so this entry stands last, below Feature Requests.
  if (isStaff) {
    items.push(entry('Eligibility Endpoints', 'app.custom_eligibility_endpoints', 'api', { ...consoleOnly, isPurple: true }))
  }
  return items
}

/**
 * Takes no arguments: staff and partner administrators get the same entries, and the difference
 * between them lies in the head of the group.
 */
const partnerEntries = () => [
  entry('Organizations', 'app.manage_organizations', 'domain', { ...consoleOnly, DefaultStatePriority: 5 }),
  entry('Partner Settings', 'app.partnersettings', 'handshake', {
    ...consoleOnly,
    items: [
      entry('Partner Profile', 'app.partnersettings.profile', 'badge', consoleOnly),
      entry('Manage Single Sign On', 'app.partnersettings.sso', 'key', consoleOnly),
    ],
  }),
]

/** The groups of the person signed in, for the member acted as. */
export function menuFor(real: Individual, individual: Individual, organization: Organization): MenuGroup[] {
  // The three rights are asked separately and may overlap. Someone with org-admin alone gets two
  // groups, the organisation's and the member's; a person with none of them gets just the
  // member's.
  const isStaff = may(real, 'kestrova-admin-tools')
  const isPartner = may(real, 'partner-admin')
  const isAdministrator = may(real, 'org-admin')
  const groups: MenuGroup[] = []
  // The order of the pushes is the order of the groups: partner, organisation, member.
  if (isStaff || isPartner) {
    // Staff get a selector in place of a title, while a partner administrator sees the name of the
    // partner as a fixed header.
    const head = isStaff ? { isSelector: true, isEnabled: true } : { Header: individual.PartnerName }
    groups.push({ MenuType: 'activepartner', ShowKestrovaAdminTools: isStaff, ...head, items: partnerEntries() })
  }
  // Being staff or a partner does not open this group by itself; the org-admin right has to be
  // granted as well.
  if (isAdministrator) {
    // Whoever ranks above a single organisation gets a selector here, and purple marks it for
    // staff. A plain administrator sees the organisation's name instead.
    const head = isStaff || isPartner ? { isSelector: true, isEnabled: true, isPurple: isStaff } : { Header: organization.Organization }
    groups.push({
      MenuType: 'activeorganization',
      ShowKestrovaAdminTools: isStaff,
      ...head,
      items: organizationEntries(real, organization),
    })
  }
  // This group has no condition, so the result is never empty. The header 'My Program' is for
  // people who are neither staff nor partner administrators, including an organisation's own
  // administrator.
  const head = isStaff || isPartner ? { isSelector: true, isEnabled: true, isPurple: isStaff } : { Header: 'My Program' }
  // A person's health is open to the person and to our staff, who also order in the mall on an organisation's own account.
  const hidden = [individual.SpoofedByAdmin && 'app.myhealth', !hasMall(individual) && 'app.rewardsmall']
  // A condition that does not apply leaves a falsy value in the hidden list, which matches no
  // StateName of a member entry. Staff skip this filter but not the feature flags, which
  // memberEntries has already applied: a closed mall stays out of their menu too.
  const items = memberEntries(individual).filter((each) => isStaff || !hidden.includes(each.StateName))
  groups.push({ MenuType: 'activeindividual', ...head, items })
  return groups
}

/**
 * The workload type names the count for the badge and is left undefined for entries without one.
 * Further fields have to be spread around the result, as Docs does for its priority and Wishlist
 * for its children; Wishlist passes an empty state because it just holds those children.
 */
const work = (Name: string, StateName: MenuItem['StateName'], symbol: string, BadgeWorkloadType?: string) =>
  entry(Name, StateName, symbol, { ...consoleOnly, BadgeWorkloadType })

/** The staff's own menu. */
export const workstationMenu = (): MenuGroup[] => [
  {
    MenuType: 'activepartner',
    Header: 'Review',
    items: [
      { ...work('Docs', 'docs', 'description', 'docs'), DefaultStatePriority: 1 },
      work('Biometric Forms', 'biometric_forms', 'cardiology', 'biometric_forms'),
      work('Manual Activities', 'manual_activities', 'fact_check', 'manual_activities'),
      work('Add/Update Whitelist', 'whitelist', 'location_on', 'whitelist'),
      work('Individual Search', 'individual_search', 'person_search'),
    ],
  },
  {
    MenuType: 'activepartner',
    Header: 'Content',
    items: [
      work('Activity Types', 'activity_types', 'directions_run'),
      work('QR Codes', 'qr_codes', 'qr_code_2'),
      work('Help Content', 'help', 'help'),
      work('Learn Content', 'learn_content', 'menu_book'),
      work('Health Tags', 'health_tags', 'label'),
      work('Recommendations', 'recommendations', 'recommend'),
      work('Manual Email', 'manual_email', 'mail'),
      work('Plan Templates', 'plan_templates', 'list_alt'),
      work('Challenge Templates', 'challenge_templates', 'trophy'),
      work('Challenge Strategies', 'challenge_strategies', 'route'),
    ],
  },
  {
    MenuType: 'activepartner',
    Header: 'Catalogues',
    items: [
      work('Discounts', 'discounts', 'sell'),
      work('Integrations', 'integrations', 'hub'),
      work('Apps Devices', 'apps_devices', 'watch'),
      {
        ...work('Wishlist', '', 'lightbulb'),
        items: [
          work('Wishlist Proposals', 'wishlist_proposals', 'post_add', 'wishlist_proposals'),
          work('Wishlist Items', 'wishlist_items', 'lightbulb'),
          work('Wishlist Types', 'wishlist_types', 'category'),
        ],
      },
    ],
  },
]
