/*
 * Builds the catalogue of outside systems that an organisation can connect to, and the kinds of
 * service that they offer. Small helpers each return a part of an entry, which sample merges into
 * one object. Ids of entries come from their place in the list, so new ones belong at the end.
 */
import type { CapabilityKind, CatalogueIntegration } from '#contract/Integrations'
import { settings } from '#settings'
import { iconUrl } from '../server/content'
import { records } from '../tables/records'

/**
 * The three flags are false unless `more` sets them, so a kind names only what it can do.
 */
const kind = (IntegrationTypeID: number, Name: string, Description: string, more: Partial<CapabilityKind>): CapabilityKind => ({
  IntegrationTypeID,
  Name,
  Description,
  AutoConnectable: false,
  IsSFTP: false,
  ForEligibility: false,
  ...more,
})

/**
 * Exported on its own, like the next two, so that other code can refer to a kind without repeating
 * its id. Entries in the catalogue hold this very object, not a copy.
 */
export const employeeSync = kind(1, 'Employee Sync', 'Keeps your list of eligible people up to date by itself.', {
  AutoConnectable: true,
  ForEligibility: true,
})
export const payroll = kind(2, 'Payroll', 'Pays rewards out with your payroll.', { IsSFTP: true })
export const eligibilityFiles = kind(3, 'Eligibility Files', 'Sends us a file of your eligible people each night.', {
  IsSFTP: true,
  ForEligibility: true,
})
const singleSignOn = kind(4, 'Single Sign-On', 'Lets your people sign in with the account that they have there.', {})

export const capabilityKinds = [employeeSync, payroll, eligibilityFiles, singleSignOn]

/**
 * Fills Logo, whereas the next helper fills Icon with a general symbol. An entry here uses one of
 * them or neither.
 */
const logo = (slug: string) => ({ Logo: `${settings.contentOrigin}/content/integrations/${slug}.svg` })
const icon = (symbol: string) => ({ Icon: settings.contentOrigin + iconUrl(symbol) })
/**
 * Derives all sign-in fields from the slug. The last three hold names under which values are kept,
 * not the values themselves.
 */
const authorizes = (slug: string) => ({
  AuthorizationURL: `https://login.${slug}.test/authorize`,
  ProviderName: slug,
  ClientIDName: `${slug}-client-id`,
  SecretName: `${slug}-secret`,
  RedirectURIName: `${slug}-redirect`,
})

/**
 * The slug comes from the name: 'Tidemark Benefits' becomes 'tidemark-benefits'. Since `more` is
 * spread last, it could replace that too.
 */
const sample = (Name: string, Description: string, IntegrationTypes: CapabilityKind[], more: Partial<CatalogueIntegration> = {}) => ({
  Name,
  Slug: Name.toLowerCase().replaceAll(' ', '-'),
  Description,
  IntegrationTypes,
  ...more,
})

/** The catalogue. What an organisation has made of an entry is kept apart, by the ids of the entry and its kinds. */
export const integrations = records('IntegrationID', (): CatalogueIntegration[] =>
  [
    sample('Paywren', 'Payroll and HR for small and growing companies.', [employeeSync, payroll], {
      ...logo('paywren'),
      ...authorizes('paywren'),
      SFTPUserName: 'paywren',
      IsSignupButtonRequired: true,
    }),
    sample('Rosterleaf', 'Personnel records, time off and onboarding.', [employeeSync], {
      ...logo('rosterleaf'),
      InstructionsHTML:
        '<ol><li>Sign in to Rosterleaf as an administrator.</li><li>Under <b>Settings</b>, open <b>API Keys</b> and create a key.</li><li>Your subdomain is the first part of your Rosterleaf address.</li></ol>',
    }),
    sample('Crewfolio', 'One HR system for groups of companies.', [employeeSync, singleSignOn], {
      ...icon('groups'),
      ...authorizes('crewfolio'),
    }),
    sample('Ledgerbay', 'Payroll for hourly and seasonal work.', [payroll, eligibilityFiles], {
      ...icon('account_balance'),
      SFTPUserName: 'ledgerbay',
    }),
    sample('Tidemark Benefits', 'Enrollment and administration of benefits.', [eligibilityFiles], { SFTPUserName: 'tidemark' }),
    sample('Badgewick', 'One account for all of your tools at work.', [singleSignOn], icon('badge')),
    sample('Shiftlark', 'Schedules and time sheets.', [employeeSync], { ...icon('schedule'), ...authorizes('shiftlark') }),
  ].map((each, index) => ({ IntegrationID: index + 1, ...each })),
)
