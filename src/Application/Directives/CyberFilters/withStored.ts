import { readStep } from '#app/Services/Forms/steps'
import type { AudienceParams, AudienceRow, CyberFilter } from '#contract/Audiences'
import type { RowsPage, RowsRequest } from '#contract/Crud'

const mostGroups = 1000

/**
 * A step of a form's save. What was ticked or unticked here stays; of the other ticks, those go that somebody has taken away
 * since they were shown.
 */
export async function withStored(rows: CyberFilter[], audience: AudienceParams): Promise<CyberFilter[]> {
  const untouched = rows.filter((row) => row.Employee.isSelected && !row.deleteThis)
  const ids = untouched.flatMap((row) => (row.SelectedMembers === undefined ? row.AudienceID : []))
  const stored = new Set<string>()

  async function read(request: Partial<RowsRequest>) {
    const page = await readStep('CRUD\\CyberFilters', {
      ...audience,
      offset: 0,
      limit: mostGroups,
      rowGroups: [],
      groupKeys: [],
      ...request,
    })
    for (const row of (page as RowsPage<AudienceRow>).data) if (row.Employee.isSelected) stored.add(row.AudienceID)
  }
  if (ids.length) await read({ limit: ids.length, filter: { forcedFilters: [{ property: 'AudienceID', type: 'set', value: ids }] } })
  if (ids.length < untouched.length) await read({ rowGroups: [{ id: 'Group', displayName: 'Group', field: 'Group' }] })
  return rows.filter((row) => !untouched.includes(row) || stored.has(row.AudienceID))
}
