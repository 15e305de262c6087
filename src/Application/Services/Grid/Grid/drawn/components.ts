/*
 * Finds out which components a table's columns name and loads just those, side by side, into a map
 * from key to component. Whoever builds the columns can then look them up without waiting. If one
 * fails to load, the whole call fails.
 */
import { service } from '#framework/modules'
import type { AnyColumn, CellContent, GridComponent, GridComponentClass, TableSettings } from '../types'
import { columnsOf, withGroupColumn } from '../columnsOf'
import { GroupCell } from './GroupCell'
import { SelectEditor } from './SelectEditor'
import { SetFilter } from './SetFilter'

/** The components that are at hand, by the keys that columns use. */
export type Components = Map<string, GridComponentClass | CellContent<never>>

const own: Record<string, GridComponentClass> = { groupCell: GroupCell, select: SelectEditor, set: SetFilter }

/** Loads the code of the components that these columns name. */
export async function loadComponents<Row extends object>(columns: AnyColumn<Row>[], settings: TableSettings<Row>): Promise<Components> {
  const all = withGroupColumn(columns, settings)
  // Every string in a column is a candidate, headings and fields included, and so are those in its
  // renderer parameters, where an inner renderer is named.
  const keys = [...all, ...columnsOf(all), settings.defaultColDef ?? {}].flatMap((column) =>
    Object.values({ ...column, ...('cellRendererParams' in column && column.cellRendererParams) }).filter(
      (value) => typeof value === 'string',
    ),
  )
  // The table's own components come last and replace built-in ones of the same key.
  const known = { ...own, ...settings.components }
  // Only own keys count, so a field called 'constructor' doesn't match an inherited member.
  const named = [...new Set(keys)].filter((key) => Object.hasOwn(known, key))
  return new Map(await Promise.all(named.map(async (key) => [key, await load(known[key]!)] as const)))
}

async function load(component: GridComponent) {
  if (typeof component === 'string') return (await service(component)()).default
  return 'load' in component ? (await component.load()).default : component
}

/**
 * Arrow functions have no prototype, and `in` would throw on undefined.
 */
export const isClass = (component: GridComponentClass | CellContent<never>): component is GridComponentClass =>
  'getGui' in (component.prototype ?? {})
