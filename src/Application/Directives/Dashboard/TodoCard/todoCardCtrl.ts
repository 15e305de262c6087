import { reactive } from 'vue'
import type { Task } from '#contract/Dashboard'
import { loadCard } from '../loadCard'
import { onWebsite } from '../taskLinks'

/** What waits for the member. */
export default function todoCardCtrl() {
  const card = reactive({ tasks: [] as Task[], isNew: true })
  loadCard('todo-card', card, {
    endpoint: 'Dashboard\\GetEmpHighPriorityTasks',
    params: { includeDismissedInLastDays: 3 },
    cacheSeconds: 300,
    show: (tasks = []) => (card.tasks = Environment.purpose === 'mobile' ? tasks.map(leadToWebsite) : tasks),
  })
  return card
}

const leadToWebsite = (task: Task) => ({ ...task, LinkedURL: onWebsite[task.Title ?? ''] ?? task.LinkedURL })
