import type { Individual } from '#contract/Menu'
import { brandOf, organizationOf } from '../data/organizations'
import { escapeHtml } from '../tools/escapeHtml'

/** What a text may name, as in `[[Individual.FirstName]]`. */
export const HelpContentVariables = {
  Individual: ['FirstName', 'LastName', 'FullName', 'Email'],
  Organization: ['Organization', 'Website'],
  Branding: ['Name', 'AppName', 'SupportEmail'],
}

export type Fill = (text?: string) => string

interface Filling {
  /** What the screen sends. */
  extra?: object | null
  /** Another organisation than the reader's. */
  employerID?: number
  /** For a text that is no markup. */
  plain?: boolean
}

const memberOf = (record: unknown, name: string) =>
  record && Object.hasOwn(record, name) ? (record as Record<string, unknown>)[name] : undefined

/** Puts the reader's values in the place of a text's variables; any other name leaves a gap. */
export function filler(reader: Individual | undefined, { extra, employerID = reader?.EmployerID, plain }: Filling = {}): Fill {
  const whole = { Individual: reader, Organization: organizationOf(employerID), Branding: brandOf(employerID) }
  const permitted = Object.entries(HelpContentVariables).map(([object, names]) => [
    object,
    Object.fromEntries(names.map((name) => [name, memberOf(memberOf(whole, object), name)])),
  ])
  const values: unknown = { ...extra, ...Object.fromEntries(permitted) }
  const read = (path: string) => String(path.split('.').reduce(memberOf, values) ?? '')
  return (text) => (text ?? '').replace(/\[\[([\w.]+)\]\]/g, (_, path: string) => (plain ? read(path) : escapeHtml(read(path))))
}
