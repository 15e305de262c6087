/*
 * Keeps what each organisation has connected from the catalogue of integrations, and shows a
 * catalogue entry as that organisation sees it. `integrationFor` takes the link from `linkOf`,
 * lays its capabilities over the entry's types and adds page addresses with the link's ticket.
 * `linkByTicket` leads from such a ticket back to the link, which `connect` and `disconnect`
 * change in place. All of them work on the objects in `links`, so a change shows at the next
 * `integrationFor`.
 */
import { randomUUID } from 'node:crypto'
import type { CapabilityState, CatalogueIntegration, Integration, ProviderCompany } from '#contract/Integrations'
import { eligibilityFiles, employeeSync, integrations, payroll } from '../data/integrations'
import { remembered } from '../server/state'
import { moment } from '../tools/dates'

/** What one organisation has made of one entry of the catalogue. */
export interface Link extends Pick<Integration, 'IntegrationID' | 'ConnectionError' | 'Companies'> {
  EmployerID: number
  /** Stands for the link on the provider's pages, where nobody is signed in with us. */
  ticket: string
  IsAPIActive?: boolean
  ForeignOrgID?: string
  /** By IntegrationTypeID. */
  capabilities: Record<number, CapabilityState>
}

const [crewfolio, ledgerbay, tidemark, shiftlark] = [3, 4, 5, 7]

/** Every account at Crewfolio holds these. */
const crewfolioCompanies: Record<string, ProviderCompany> = Object.fromEntries(
  ['Head Office', 'Bakeries', 'Logistics'].map((name, index) => [`c${index + 1}`, { id: `c${index + 1}`, name, SortOrder: index + 1 }]),
)

/**
 * `more` is spread last, so it can replace the empty capabilities.
 */
const newLink = (EmployerID: number, IntegrationID: number, more?: Partial<Link>): Link => ({
  EmployerID,
  IntegrationID,
  ticket: randomUUID(),
  capabilities: {},
  ...more,
})

const imported = (LastImportStatus: string | undefined, hoursAgo = 0): CapabilityState => ({
  IsActive: true,
  Connected: true,
  LastImportDate: moment(-hoursAgo, 'hour'),
  LastImportStatus,
})

/**
 * Where an import failed or still runs, `Connected: false` has to stand behind the spread, or the
 * true from `imported` would win.
 */
const links = remembered(() => [
  newLink(1, shiftlark, { IsAPIActive: true, capabilities: { [employeeSync.IntegrationTypeID]: imported('succeeded', 5) } }),
  newLink(1, crewfolio, {
    IsAPIActive: true,
    Companies: crewfolioCompanies,
    capabilities: { [employeeSync.IntegrationTypeID]: { IsActive: true } },
  }),
  newLink(1, ledgerbay, {
    capabilities: {
      [payroll.IntegrationTypeID]: imported(undefined, 200),
      [eligibilityFiles.IntegrationTypeID]: { ...imported('failed', 9), Connected: false, ErrorMessages: ['The file has no headings.'] },
    },
  }),
  newLink(1, tidemark, { capabilities: { [eligibilityFiles.IntegrationTypeID]: { ...imported('processing'), Connected: false } } }),
])

export function linkOf(EmployerID: number, IntegrationID: number) {
  const known = links.current.find((each) => each.EmployerID === EmployerID && each.IntegrationID === IntegrationID)
  // Asking for an unknown link stores it, so its ticket stays the same from call to call. `push`
  // returns the new length: with four links it gives 5, and the new one is at index 4.
  return known ?? links.current[links.current.push(newLink(EmployerID, IntegrationID)) - 1]!
}

export const linkByTicket = (ticket: string | null) => links.current.find((each) => each.ticket === ticket)

function setAutomatic(link: Link, state: CapabilityState) {
  for (const kind of integrations.find(link.IntegrationID)!.IntegrationTypes) {
    // Each type gets its own copy, which replaces the whole former state, old error messages
    // included. Types that are not AutoConnectable keep theirs.
    if (kind.AutoConnectable) link.capabilities[kind.IntegrationTypeID] = { ...state }
  }
}

/** An account with several companies syncs only once one of them is chosen. */
export function connect(link: Link, ForeignOrgID?: string) {
  const Companies = link.IntegrationID === crewfolio ? crewfolioCompanies : undefined
  // The undefined values are written too: connecting again without a company clears the one chosen
  // before.
  Object.assign(link, { IsAPIActive: true, ConnectionError: undefined, Companies, ForeignOrgID })
  // Crewfolio without a company becomes active but has no import yet. With 'c2' it counts as
  // connected and imported just now, as other providers do at once.
  setAutomatic(link, Companies && !ForeignOrgID ? { IsActive: true } : imported('succeeded'))
}

export function disconnect(link: Link) {
  Object.assign(link, { IsAPIActive: false, Companies: undefined, ForeignOrgID: undefined })
  // An empty state takes away IsActive and the last import. The link itself stays, with its
  // ticket.
  setAutomatic(link, {})
}

export function integrationFor(EmployerID: number, entry: CatalogueIntegration): Integration {
  const { IntegrationID, Name, Description, Logo, Icon, InstructionsHTML, IsSignupButtonRequired, AuthorizationURL } = entry
  const { ticket, capabilities, IsAPIActive = false, ForeignOrgID = null, Companies, ConnectionError } = linkOf(EmployerID, IntegrationID)
  // Only whether `isOffered` is truthy counts. An AuthorizationURL is not itself passed on, it
  // just decides that there is a connect page.
  const pageIf = (isOffered: unknown, page: string) => (isOffered ? `/sandbox/integrations/${page}?ticket=${ticket}` : undefined)
  // The link's state comes after the entry's own fields and overrides them.
  const IntegrationTypes = entry.IntegrationTypes.map((kind) => ({
    ...kind,
    ...capabilities[kind.IntegrationTypeID],
    SignupURL: pageIf(IsSignupButtonRequired && kind.AutoConnectable, 'sign-up'),
  }))
  // IsActive follows from the types and IsAPIActive from the link, so one can be true without the
  // other.
  return {
    ...{ IntegrationID, Name, Description, Logo, Icon, InstructionsHTML, IsSignupButtonRequired },
    IntegrationTypes,
    IsActive: IntegrationTypes.some((each) => each.IsActive),
    IsAPIActive,
    ConnectURL: pageIf(AuthorizationURL, 'authorize'),
    UnsyncURL: pageIf(IsAPIActive, 'unsync'),
    ConnectionError,
    Companies,
    OrgIntegration: { ForeignOrgID },
  }
}
