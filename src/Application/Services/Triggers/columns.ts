/*
 * Describes the grid columns for triggers once, and derives from them the columns of a particular
 * grid, given the lists of values that some fields are limited to.
 */
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import type { Trigger, TriggerValues } from '#contract/Triggers'

/**
 * Spread into the columns whose cells staff can't edit: the identifier and the two dates of the
 * record.
 */
const fixed = { editable: false } as const
const seconds = { cellEditor: 'numberEditor', filter: 'number' } as const
const flag = { cellEditor: 'booleanEditor' } as const

const columns: ColumnDef<Trigger>[] = [
  { field: 'TriggerID', ...fixed },
  { field: 'ObjectName' },
  { field: 'ObjectID' },
  { field: 'ObjectStartDateProperty' },
  { field: 'StartPoint' },
  { field: 'StartPointValue' },
  { field: 'StartPointModifierSeconds', ...seconds },
  { field: 'ObjectEndDateProperty' },
  { field: 'EndPoint' },
  { field: 'EndPointValue' },
  { field: 'EndPointModifierSeconds', ...seconds },
  { field: 'Timespan' },
  { field: 'TriggerFunction' },
  { field: 'TriggerTemplate' },
  { field: 'TriggerObjectName' },
  { field: 'TriggerObjectPropertyCheck' },
  { field: 'TriggerTitle' },
  { field: 'TriggerMessage' },
  { field: 'TriggerActivityID' },
  { field: 'IsCompleted', ...flag },
  { field: 'IsDeleted', ...flag },
  { field: 'DateModified', ...fixed },
  { field: 'DateAdded', ...fixed },
]

/** The columns of a grid of triggers; a field with a list of values is chosen from it. */
export const triggerColumns = (lists: TriggerValues) =>
  columns.map((column): ColumnDef<Trigger> => {
    // Looked up by field name, so a column becomes a choice simply by having a list.
    const values = lists[column.field as keyof Trigger]
    // A listed column is built from its field alone and loses its other settings, such as a number
    // editor or filter. The others are copied, so that a grid that changes its columns doesn't
    // change the shared ones.
    return values ? { field: column.field, cellEditor: 'select', cellEditorParams: { values: [...values] } } : { ...column }
  })
