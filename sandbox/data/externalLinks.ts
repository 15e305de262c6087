/*
 * Holds the extra menu links and picks those that a member should see on a phone or on the web.
 * linksFor reads the table afresh on each call, so changes to its rows show at once.
 */
import type { ExternalLinkRow } from '#contract/Crud'
import type { ExternalLink, Individual } from '#contract/Menu'
import { moment } from '../tools/dates'
import { records } from '../tables/records'

/** Whom a link is for is in its ids: none means everybody. */
const link = (
  ExternalLinkID: number,
  Text: string,
  URL: string,
  EmployerID: number,
  FeatureSetID: number | null,
  SortOrder: number,
): ExternalLinkRow => ({
  ExternalLinkID,
  URL,
  Text,
  InWebapp: true,
  InMobileapp: true,
  SortOrder,
  PartnerID: null,
  EmployerID,
  FeatureSetID,
  DateAdded: moment(-90),
  DateModified: moment(-30),
})

export const externalLinks = records('ExternalLinkID', () => [
  link(1, 'Employee Assistance', 'https://www.brightwater.test/assistance', 1, null, 1),
  link(2, 'Canteen Menu', 'https://www.brightwater.test/canteen', 1, null, 2),
  link(3, 'Shift Planner', 'https://www.harbortransit.test/shifts', 2, 4, 1),
])

/**
 * All three ids have to fit, and null fits everybody: the shift planner needs EmployerID 2 and
 * FeatureSetID 4 together. Sorting works on the filtered copy, so the table keeps its own order.
 */
export const linksFor = (member: Individual, onPhone: boolean): ExternalLink[] =>
  externalLinks.current
    .filter((link) => (onPhone ? link.InMobileapp : link.InWebapp))
    .filter((link) => (['PartnerID', 'EmployerID', 'FeatureSetID'] as const).every((id) => link[id] === null || link[id] === member[id]))
    .sort((one, other) => one.SortOrder - other.SortOrder)
    .map(({ Text, URL }) => ({ Text, URL }))
