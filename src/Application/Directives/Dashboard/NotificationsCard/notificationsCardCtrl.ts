/*
 * Lists the notifications and lets the member dismiss one or cancel a submission. Both actions
 * drop the cached list once they succeed, then replace the rows while keeping the focus near the
 * one that went.
 */
import { reactive } from 'vue'
import { withdrawable, type Task } from '#contract/Dashboard'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { noteNeighbours } from '#app/Utility/focus'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { asking, loadCard } from '../loadCard'

/** What has happened to the member's activities and submissions. */
export default function notificationsCardCtrl() {
  const card = reactive({
    tasks: [] as Task[],
    isNew: true,
    // Category and action must match the same entry of `withdrawable`.
    canCancel: ({ Category, Action }: Task) =>
      Object.entries(withdrawable).some(([category, last]) => category === Category && last === Action),
    viewActivity: ({ LinkedID }: Task) => void navigation.go('app.timeline', { tab: 'activities', accordion: LinkedID }),

    async dismiss({ TaskID: taskID }: Task) {
      const reply = await maskedCall('Dashboard\\DismissNotification', { taskID }, { findOut })
      if (reply?.success) {
        forgetReply()
        // The reply carries the notifications that are left; no payload means none.
        await takeOut(taskID, reply.payload ?? [])
      }
    },

    async cancelSubmission({ TaskID: taskID }: Task) {
      const reply = await maskedCall('Dashboard\\CancelSubmission', { taskID }, { findOut })
      if (reply?.success) {
        forgetReply()
        await takeOut(
          taskID,
          card.tasks.filter((task) => task.TaskID !== taskID),
        )
        // This card listens to that fact by default and so loads again. The cached list has to be
        // gone by now, or it could bring the cancelled row back.
        broadcast('activitiesChanged')
      }
    },
  })
  const load = loadCard('notifications-card', card, {
    'notifications-card-ready': asking('Dashboard\\GetEmpNotifications', {
      cacheSeconds: 300,
      show: (tasks = []) => (card.tasks = tasks),
    }),
  })
  return card

  function findOut() {
    // Has to come before `load()`, which may otherwise be answered with a list up to 300 seconds
    // old.
    forgetReply()
    return load()
  }

  function takeOut(taskID: Task['TaskID'], rest: Task[]) {
    // Noted while the row is still in the page; once `tasks` is replaced, its neighbours can't be
    // found from it.
    const focusNear = noteNeighbours(document.getElementById(`task${taskID}`))
    card.tasks = rest
    return focusNear()
  }
}

/** What is gone stays away. */
const forgetReply = () => service('UnifyAPI').ClearCachedData('Dashboard\\GetEmpNotifications', {})
