/*
 * Holds the uploaded activity files of organisations, starting with three samples, and shapes them
 * for display. A record begins as 'processing' with empty lists; the outcome of its check is kept
 * as a status with either error notes or checked rows. The summary is the short form, and the
 * whole file builds on it by adding the notes and one line for each row.
 */
import type { ActivityFile, ActivityFileSummary } from '#contract/ActivityFiles'
import type { ActivityProperty } from '#contract/AddActivity'
import type { FileStatus } from '#contract/FileImport'
import { titleOf } from '../activities/measures'
import { records } from '../tables/records'
import { day, moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { activityTypeByID } from './activities'
import { membersOf, personByEmail, personByID } from './people'
import type { Person } from './person'
import { units } from './units'

/** A row that has passed the check. */
export interface CheckedActivity {
  EmployeeID: number
  when: string
  properties: ActivityProperty[]
}

/**
 * The omitted fields are derived on reading, from ActivityFileID, ActivityTypeID, and Status with
 * DateAdded, so they can't drift from what is stored.
 */
export interface ActivityFileRecord extends Omit<ActivityFileSummary, 'ActivityFileIDLong' | 'ActivityType' | 'IsExpired'> {
  ActivityFileID: number
  EmployerID: number
  UploaderID: number
  ActivityTypeID: number
  /** Somebody has seen what came of the check. */
  WasReviewed: boolean
  ErrorNotes: string[]
  activities: CheckedActivity[]
}

/**
 * Has no ActivityFileID yet: whoever stores the record adds it. Spread it first, so that later
 * fields can replace the defaults, as the samples do.
 */
export const newActivityFile = (uploader: Person, FileName: string, ActivityTypeID: number) => ({
  EmployerID: uploader.EmployerID,
  UploaderID: uploader.EmployeeID,
  Uploader: uploader.FullName,
  FileName,
  ActivityTypeID,
  DateAdded: moment(0),
  Status: 'processing' as FileStatus,
  ByStaff: false,
  WasReviewed: false,
  IsApproved: false,
  IsWithSupport: false,
  AdditionCount: 0,
  ErrorNotes: [],
  activities: [],
})

/**
 * Keep the oldest first, because activityFilesOf reverses this order to get the newest first.
 */
export const activityFiles = records('ActivityFileID', (): ActivityFileRecord[] => {
  const [admin, large] = [personByEmail('admin@example.com')!, personByEmail('large@example.com')!]
  const meditations = (members: Person[], when: string) =>
    members.map(({ EmployeeID }) => ({ EmployeeID, when, properties: [{ BaseUnitID: units.minute, Value: 15, Title: null }] }))
  return [
    {
      ...newActivityFile(admin, 'health-fair.csv', 13),
      ActivityFileID: 1,
      DateAdded: moment(-20),
      Status: 'failed',
      WasReviewed: true,
      ErrorNotes: ['Row 4: Nobody in your organization has the email or employee ID "visitor@example.com".'],
    },
    {
      ...newActivityFile(admin, 'quiet-hour.xlsx', 6),
      ActivityFileID: 2,
      DateAdded: moment(-6),
      Status: 'succeeded',
      WasReviewed: true,
      activities: meditations(membersOf(admin.EmployerID).slice(-3), `${day(-7)} 00:00:00`),
    },
    {
      ...newActivityFile(large, 'depots.csv', 6),
      ActivityFileID: 3,
      Status: 'succeeded',
      activities: meditations(membersOf(large.EmployerID), `${day(-1)} 00:00:00`),
    },
  ]
})

/** An organisation's files, the newest first. */
export const activityFilesOf = (EmployerID: number) => activityFiles.current.filter((each) => each.EmployerID === EmployerID).reverse()

export const longIDOf = (file: ActivityFileRecord) => opaqueID('activity file', file.ActivityFileID)

/**
 * The dates are compared as text, which relies on moment writing the year first and at a fixed
 * width. Of the samples, the second is expired, at six days old; the third, added now, is not; the
 * first is older still but never expires, because it failed.
 */
export const isExpired = (file: ActivityFileRecord) => file.Status === 'succeeded' && file.DateAdded < moment(-1)

export function summaryOf(file: ActivityFileRecord): ActivityFileSummary {
  // Fields are picked by name so that the uploader's ID, the internal number and the checked rows
  // stay out of the summary.
  const { Status, FileName, Uploader, ByStaff, DateAdded, IsApproved, IsWithSupport, AdditionCount } = file
  const { ActivityTypeID, ImageUrl, Type } = activityTypeByID(file.ActivityTypeID)!
  return {
    ActivityFileIDLong: longIDOf(file),
    ActivityType: { ActivityTypeID, ImageUrl, Type },
    IsExpired: isExpired(file),
    ...{ Status, FileName, Uploader, ByStaff, DateAdded, IsApproved, IsWithSupport, AdditionCount },
  }
}

export function wholeFile(file: ActivityFileRecord): ActivityFile {
  const type = activityTypeByID(file.ActivityTypeID)!
  const ActivityNotes = file.activities.map(({ EmployeeID, when, properties }) => {
    // Each row's EmployeeID must still belong to a person, or the whole file can't be shown.
    const { FirstName, LastName } = personByID(EmployeeID)!
    // The first title given in the row wins. The sample rows have null there, so theirs is made
    // from the type and the 15 minutes.
    return { FirstName, LastName, ActivityDate: when, Title: properties.find((each) => each.Title)?.Title ?? titleOf(type, properties) }
  })
  return { ...summaryOf(file), ErrorNotes: file.ErrorNotes, ActivityNotes }
}
