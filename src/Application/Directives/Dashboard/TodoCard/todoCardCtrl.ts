/*
 * Loads the high-priority tasks and passes each through `linkedForBuild` before the card shows it.
 */
import { reactive } from 'vue'
import type { Task } from '#contract/Dashboard'
import { asking, loadCard } from '../loadCard'
import { linkedForBuild } from '../taskLinks'

/** What waits for the member. */
export default function todoCardCtrl() {
  const card = reactive({ tasks: [] as Task[], isNew: true })
  loadCard('todo-card', card, {
    'todo-card-ready': asking('Dashboard\\GetEmpHighPriorityTasks', {
      params: () => ({ includeDismissedInLastDays: 3 }),
      cacheSeconds: 300,
      // Without a payload the list becomes empty, as when another member signs in.
      show: (tasks = []) => (card.tasks = tasks.map(linkedForBuild)),
    }),
  })
  return card
}
