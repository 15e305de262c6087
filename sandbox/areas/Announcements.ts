/*
 * Keeps the announcements of each employer: members read those that are published now and meant
 * for them, administrators list, save and export them. All of it works on announcementsOf, a map
 * from employer ID to a list, read through announcementsFor for the employer the caller acts for.
 * Who an announcement is for is stored apart from it, under its AnnouncementIDLong.
 */
import { randomUUID } from 'node:crypto'
import type { Announcement } from '#contract/Dashboard'
import { announcementsOf } from '../data/announcements'
import { isFor, owners, saveAudience } from '../data/audiences'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { editsByID } from '../server/drafts'
import { actingEmployerID, individual, isAdmin, isStaff } from '../server/who'
import { complaintAbout, exported, publishedColumns, publishedNow } from '../shares/published'
import { noAccess, table } from '../tables/table'
import { inZone, moment } from '../tools/dates'

const columns = { AnnouncementIDLong: 'key', ...publishedColumns, ShowInProgressEmail: 'flag' } as const

const announcementsFor = (call: Call) => announcementsOf.current.get(actingEmployerID(call)) ?? []

// Searches the lists of all employers for the ID and gives the key of the list that holds it, or
// undefined if none does.
owners.Announcement = (id) => [...announcementsOf.current].find(([, all]) => all.some((each) => each.AnnouncementIDLong === id))?.[0]

editsByID('Communication\\AnnouncementSave', ({ announcement }) => announcement.AnnouncementIDLong)

export const answers: Answers = {
  'Dashboard\\GetAnnouncements': (_, call) =>
    ok(publishedNow(announcementsFor(call), call).filter((each) => isFor(individual(call)!, 'Announcement', each.AnnouncementIDLong))),

  ...table('CRUD\\Announcements', { columns, mayRead: isAdmin, rows: announcementsFor }),

  'Communication\\AnnouncementSave'({ announcement: { CyberFilters, ...sent }, forceSave }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const all = announcementsFor(call)
    // Looked up among the acting employer's own announcements, so an ID that belongs to another
    // employer is refused like a deleted one.
    const known = all.find((each) => each.AnnouncementIDLong === sent.AnnouncementIDLong)
    if (sent.AnnouncementIDLong && !known) return refuse('This announcement no longer exists.')
    const complaint = complaintAbout('An announcement', sent)
    if (complaint) return refuse(complaint)
    // Compares text with the present moment in the caller's zone. No end date, or an empty one, is
    // never over. A past end date is accepted when the stored announcement is still running, and
    // otherwise just from staff who force it.
    const isOver = ({ EndDate }: { EndDate?: string | null }) => !!EndDate && EndDate < inZone(moment(0), call.tz)
    // One that is out ends this way.
    if (isOver(sent) && (!known || isOver(known)) && !(forceSave && isStaff(call)))
      return refuse('The end date has passed, so nobody would see this announcement.')

    // An empty or missing ID means a new announcement. The ID has to be settled here, since the
    // audience is saved under it below.
    const saved = { ...sent, AnnouncementIDLong: known?.AnnouncementIDLong ?? randomUUID() } as Announcement
    announcementsOf.current.set(actingEmployerID(call), known ? all.map((each) => (each === known ? saved : each)) : [...all, saved])
    saveAudience('Announcement', saved.AnnouncementIDLong, CyberFilters)
    return ok(saved)
  },

  'Communication\\AnnouncementsExport': (_, call) =>
    isAdmin(call) ? exported('Announcements.csv', announcementsFor(call), columns) : refuse(noAccess),
}
