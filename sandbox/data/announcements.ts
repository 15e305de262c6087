/*
 * Supplies the announcements that organisation 1 starts with, held in remembered state as a map
 * from organisation to list. Each short sample is spread over common defaults, so it states only
 * what differs from an open-ended announcement that began a week ago.
 */
import type { Announcement } from '#contract/Dashboard'
import { moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'

type Sample = Partial<Announcement> & Pick<Announcement, 'Title' | 'ContentHTML'>

/**
 * Position matters: the index plus one gives both the SortOrder and the number behind the opaque
 * ID, so 'Summer games' gets 3. Inserting a sample in the middle renumbers those after it.
 */
const samples: Sample[] = [
  {
    Title: 'Friday walks are back',
    ContentHTML:
      '<p>Meet us at the main gate at <strong>12:15</strong>. Half an hour along the river, at a pace for everybody. Afterwards <a href="/add-activity/method/2">report your walk</a>.</p>',
  },
  {
    Title: 'Flu shots & blood pressure checks',
    ContentHTML: '<p>The nurses are in the canteen next Tuesday, 9 a.m. to 3 p.m. No appointment needed.</p>',
  },
  { Title: 'Summer games', ContentHTML: '<p>Not announced yet.</p>', StartDate: moment(14) },
  { Title: 'New Year, new gym hours', ContentHTML: '<p>Over.</p>', StartDate: moment(-90), EndDate: moment(-60) },
]

/** By organisation. */
export const announcementsOf = remembered(
  () =>
    new Map<number, Announcement[]>([
      [
        1,
        samples.map((sample, index) => ({
          AnnouncementIDLong: opaqueID('announcement', index + 1),
          StartDate: moment(-7),
          EndDate: null,
          ShowInMobileApp: true,
          ShowInWebApp: true,
          ShowInProgressEmail: false,
          SortOrder: index + 1,
          ...sample,
        })),
      ],
    ]),
)
