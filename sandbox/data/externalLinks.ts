import type { ExternalLink, Individual } from '#contract/Menu'
import { remembered } from '../state'

interface LinkRecord extends ExternalLink {
  ExternalLinkID: number
  /** Whom the link is for: nothing means everybody. */
  EmployerID: number | null
  FeatureSetID: number | null
  SortOrder: number
}

export const externalLinks = remembered((): LinkRecord[] => [
  { ExternalLinkID: 1, Text: 'Employee Assistance', URL: 'https://www.brightwater.test/assistance', EmployerID: 1, FeatureSetID: null, SortOrder: 1 },
  { ExternalLinkID: 2, Text: 'Canteen Menu', URL: 'https://www.brightwater.test/canteen', EmployerID: 1, FeatureSetID: null, SortOrder: 2 },
  { ExternalLinkID: 3, Text: 'Shift Planner', URL: 'https://www.harbortransit.test/shifts', EmployerID: 2, FeatureSetID: 4, SortOrder: 1 },
])

export const linksFor = ({ EmployerID, FeatureSetID }: Individual): ExternalLink[] =>
  externalLinks.current
    .filter((link) => [null, EmployerID].includes(link.EmployerID) && [null, FeatureSetID].includes(link.FeatureSetID))
    .sort((one, other) => one.SortOrder - other.SortOrder)
    .map(({ Text, URL }) => ({ Text, URL }))
