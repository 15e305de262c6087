/*
 * Lists sample uploads of laboratory measurements, dated relative to now, each with its
 * organisation and its counts of additions and errors.
 */
import type { SentFileRow } from '#contract/Reports'
import { remembered } from '../server/state'
import { moment } from '../tools/dates'

/**
 * The status follows from the errors: a single one marks the file 'Failed', and leaving the count
 * out means 'Added'.
 */
const file = (EmployerID: number, FileName: string, daysAgo: number, AdditionCount: number, ErrorCount = 0) => ({
  EmployerID,
  FileName,
  DateAdded: moment(-daysAgo),
  Uploader: 'Cascade Screening Lab',
  Status: ErrorCount ? 'Failed' : 'Added',
  AdditionCount,
  ErrorCount,
})

/** The files of measurements that laboratories have sent for an organisation. */
export const biometricFiles = remembered((): (SentFileRow & { EmployerID: number })[] => [
  file(1, 'screening-0412.csv', 181, 0, 3),
  file(1, 'screening-0413.csv', 180, 16),
  file(1, 'screening-0587.csv', 1, 16),
  file(4, 'screening-0590.csv', 12, 0, 1),
])
