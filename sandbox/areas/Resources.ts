/*
 * Shows members the resources meant for them, and lets administrators list, save and export all
 * those of their organization. Members get only what is published now and has them in its
 * audience. The audience is stored apart from the resource, under its ID.
 */
import { randomUUID } from 'node:crypto'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { isFor, owners, saveAudience } from '../data/audiences'
import { resourcesOf } from '../data/resources'
import { editsByID } from '../server/drafts'
import { complaintAbout, exported, publishedColumns, publishedNow } from '../shares/published'
import { noAccess, table } from '../tables/table'
import { actingEmployerID, individual, isAdmin } from '../server/who'

const columns = { ResourceIDLong: 'key', ...publishedColumns } as const

const resourcesFor = (call: Call) => resourcesOf.current.get(actingEmployerID(call)) ?? []

// Searches the lists of all organizations for the resource and gives the EmployerID it is filed
// under, or undefined.
owners.Resource = (id) => [...resourcesOf.current].find(([, resources]) => resources.some((each) => each.ResourceIDLong === id))?.[0]

editsByID('CompanySettings\\SaveResource', ({ resource }) => resource.ResourceIDLong)

export const answers: Answers = {
  'Resources\\GetResources': (_, call) =>
    ok(publishedNow(resourcesFor(call), call).filter((each) => isFor(individual(call)!, 'Resource', each.ResourceIDLong))),

  ...table('CRUD\\Resources', { columns, mayRead: isAdmin, rows: resourcesFor }),

  'CompanySettings\\SaveResource'({ resource: { CyberFilters, ...resource } }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const complaint = complaintAbout('A resource', resource)
    if (complaint) return refuse(complaint)
    const all = resourcesFor(call)
    const saved = { ...resource, ResourceIDLong: resource.ResourceIDLong || randomUUID() }
    const known = all.find((each) => each.ResourceIDLong === saved.ResourceIDLong)
    // An empty ID means a new resource. A given one must be in this organization's list, so a
    // deleted or foreign ID is refused, not added.
    if (resource.ResourceIDLong && !known) return refuse('This resource no longer exists.')
    // Replacing the known entry where it stands keeps the order, and a new one goes last.
    resourcesOf.current.set(actingEmployerID(call), known ? all.map((each) => (each === known ? saved : each)) : [...all, saved])
    saveAudience('Resource', saved.ResourceIDLong, CyberFilters)
    return ok(saved)
  },

  'CompanySettings\\ExportResources': (_, call) =>
    isAdmin(call) ? exported('Resources.csv', resourcesFor(call), columns) : refuse(noAccess),
}
