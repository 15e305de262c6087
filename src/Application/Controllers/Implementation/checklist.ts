import { uniqueArray } from '#app/Utility/lists'
import type { ImplementationTask } from '#contract/Implementation'

const rankOf = (status: string) => (status === 'Available' ? 0 : status === 'Completed' ? 2 : 1)

/** What can be done now stands first, and what is done last. */
export const SortImpTasksByStatus = (one: string, other: string) => rankOf(one) - rankOf(other) || one.localeCompare(other)

/** The categories stand in the order of their first tasks, whatever has been completed. */
export function checklistOf(all: ImplementationTask[]) {
  const inOrder = [...all].sort((one, other) => (one.SortOrder ?? 0) - (other.SortOrder ?? 0))
  return uniqueArray(inOrder.map((each) => each.Category)).map((Category) => {
    const own = inOrder.filter((each) => each.Category === Category)
    const statuses = uniqueArray(own.map((each) => each.Status)).sort(SortImpTasksByStatus)
    return { Category, groups: statuses.map((Status) => ({ Status, tasks: own.filter((each) => each.Status === Status) })) }
  })
}
