import { onDeactivated, reactive } from 'vue'
import type { Task } from '#contract/Dashboard'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { formatAmount } from '#app/Services/UIKit/filters'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { asking, loadCard } from '../loadCard'
import { linkedForBuild } from '../taskLinks'

declare module '#framework/events' {
  interface Events {
    /** The member has dismissed one. */
    recommendationsChanged: []
  }
}

export interface Recommendation extends Task {
  /** Dismissed here: the question why takes its place. */
  UserDismissed?: boolean
  /** The question is answered or closed. */
  IsIgnored?: boolean
}

/** What would do the member good. */
export default function recommendationsCardCtrl() {
  let isDismissing = false
  const card = reactive({
    tasks: [] as Recommendation[],
    isNew: true,

    rewardOf({ AccomplishValue = 0 }: Task) {
      const { ShortFormat, Unit } = root.RootData?.Individual?.FeatureSet?.Plan ?? {}
      return AccomplishValue > 0 && (ShortFormat || Unit) ? formatAmount(AccomplishValue, ShortFormat, Unit) : ''
    },

    dismiss(task: Recommendation) {
      isDismissing = true
      task.UserDismissed = true
      void requestAside('TaskDismissals\\DismissTask', { taskID: task.TaskID }, { changes: ['recommendationsChanged'] })
    },

    /** Without a submission the member would rather not say why. */
    giveFeedback(task: Recommendation, submissionID: string | null) {
      task.IsIgnored = true
      void requestAside('TaskDismissals\\SubmitDismissalFeedback', {
        submissionID,
        taskID: task.TaskID,
        ...(!submissionID && { isIgnoring: true }),
      })
    },
  })
  const list = asking('Dashboard\\GetEmpRecommendations', {
    params: () => ({ includeDismissedInLastDays: 2 }),
    cacheSeconds: 300,
    show: (tasks = []) => (card.tasks = tasks.map(linkedForBuild)),
  })
  const load = loadCard('recommendations-card', card, { 'recommendations-card-ready': list }, { mask: false })
  // The card stands on two screens; the one on which the member is dismissing keeps its question.
  for (const fact of ['recommendationsChanged', 'surveysChanged'] as const) on(fact, () => isDismissing || load())
  onDeactivated(() => (isDismissing = false))
  return card
}
