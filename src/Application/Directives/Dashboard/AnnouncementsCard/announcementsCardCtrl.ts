/*
 * Keeps the announcements in a reactive card that `loadCard` fills, and fills again when
 * activities or announcements change.
 */
import { reactive } from 'vue'
import type { Announcement } from '#contract/Dashboard'
import { asking, loadCard } from '../loadCard'

/** What the organisation tells its members. */
export default function announcementsCardCtrl() {
  const card = reactive({ Announcements: undefined as Announcement[] | undefined, isNew: true })
  loadCard(
    'announcements-card',
    card,
    {
      'announcements-card-ready': asking('Dashboard\\GetAnnouncements', {
        cacheSeconds: 600,
        // Cleared, the list is undefined and not empty, which tells "not known" from "none".
        show: (announcements) => (card.Announcements = announcements),
      }),
    },
    { changedBy: ['activitiesChanged', 'announcementsChanged'] },
  )
  return card
}
