import { randomUUID } from 'node:crypto'
import { csvOf } from '#contract/csv'
import type { Resource } from '#contract/Resources'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { isFor, owners, saveAudience } from '../data/audiences'
import { resourcesOf } from '../data/resources'
import { editsOnRepeat } from '../server/drafts'
import { publishedNow } from '../shares/published'
import { noAccess, table } from '../tables/table'
import { actingEmployerID, individual, isAdmin } from '../server/who'

const columns = {
  ResourceIDLong: 'key',
  Title: 'text',
  ContentHTML: 'text',
  StartDate: 'text',
  EndDate: 'text',
  ShowInMobileApp: 'flag',
  ShowInWebApp: 'flag',
  SortOrder: 'number',
} as const

const resourcesFor = (call: Call) => resourcesOf.current.get(actingEmployerID(call)) ?? []

owners.Resource = (id) => [...resourcesOf.current].find(([, resources]) => resources.some((each) => each.ResourceIDLong === id))?.[0]

function complaintAbout({ Title, ContentHTML, StartDate, EndDate, ShowInMobileApp, ShowInWebApp, SortOrder }: Resource) {
  if (!Title?.trim() || !ContentHTML || !StartDate) return 'A resource needs a title, content and a start date.'
  if (EndDate && EndDate < StartDate) return 'The end date must not be before the start date.'
  if (!ShowInMobileApp && !ShowInWebApp) return 'A resource must be shown on mobile or on the web.'
  if (!Number.isInteger(SortOrder)) return 'The sort order must be a whole number.'
}

editsOnRepeat('CompanySettings\\SaveResource', ({ resource }, { ResourceIDLong }) => ({ resource: { ...resource, ResourceIDLong } }))

export const answers: Answers = {
  'Resources\\GetResources': (_, call) =>
    ok(publishedNow(resourcesFor(call), call).filter((each) => isFor(individual(call)!, 'Resource', each.ResourceIDLong))),

  ...table('CRUD\\Resources', { columns, mayRead: isAdmin, rows: resourcesFor }),

  'CompanySettings\\SaveResource'({ resource: { CyberFilters, ...resource } }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const complaint = complaintAbout(resource)
    if (complaint) return refuse(complaint)
    const all = resourcesFor(call)
    const saved = { ...resource, ResourceIDLong: resource.ResourceIDLong || randomUUID() }
    const known = all.find((each) => each.ResourceIDLong === saved.ResourceIDLong)
    if (resource.ResourceIDLong && !known) return refuse('This resource no longer exists.')
    resourcesOf.current.set(actingEmployerID(call), known ? all.map((each) => (each === known ? saved : each)) : [...all, saved])
    saveAudience('Resource', saved.ResourceIDLong, CyberFilters)
    return ok(saved)
  },

  'CompanySettings\\ExportResources'(_, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const headers = Object.keys(columns) as (keyof typeof columns)[]
    const data = csvOf({ headers, rows: resourcesFor(call).map((each) => headers.map((column) => each[column])) })
    return ok({}, { body: { type: 'text/csv', filename: 'Resources.csv', data } })
  },
}
