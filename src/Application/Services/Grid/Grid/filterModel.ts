import type { ColumnConditions, FilterCondition } from '#contract/Crud'
import { isBlank } from '#contract/rows'

/** One condition as a column filter keeps it. */
interface Condition {
  type?: string | null
  filter?: unknown
  filterTo?: unknown
  dateFrom?: string | null
  dateTo?: string | null
}

/** What a column filter says of itself: a choice of values, one condition, or several with a word between. */
export type ColumnFilterModel = Condition & { filterType?: string; values?: unknown[]; operator?: 'AND' | 'OR'; conditions?: Condition[] }
export type FilterModel = Record<string, ColumnFilterModel>

/** The grid's filters as the server reads them. */
export const filterOf = (model: FilterModel): Record<string, ColumnConditions> =>
  Object.fromEntries(Object.entries(model).map(([column, filter]) => [column, conditionsOf(filter)]))

function conditionsOf(model: ColumnFilterModel): ColumnConditions {
  if (model.filterType === 'set' && model.values) return { values: [{ value: model.values, type: 'set' }] }
  const values = (model.conditions ?? [model]).filter(isFilled).map(conditionOf)
  return model.conditions && model.operator ? { values, operator: model.operator } : { values }
}

const isFilled = ({ filter, dateFrom }: Condition) => !isBlank(filter) || !isBlank(dateFrom)

/** The grid library gives the bare day. */
const withTime = (date: string) => (date.includes(' ') ? date : `${date} 00:00:00`)

function conditionOf({ type, filter, filterTo, dateFrom, dateTo }: Condition): FilterCondition {
  const condition: FilterCondition = {
    type: type ?? undefined,
    ...(!isBlank(filter) && { value: filter }),
    ...(!isBlank(filterTo) && { valueTo: filterTo }),
    ...(dateFrom && { dateFrom: withTime(dateFrom) }),
    ...(dateTo && dateTo !== 'null null' && { dateTo: withTime(dateTo) }),
  }
  const [day, time] = condition.dateFrom?.split(' ') ?? []
  // Midnight means the whole day.
  return type === 'equals' && time === '00:00:00' ? { ...condition, type: 'startsWith', dateFrom: day } : condition
}
