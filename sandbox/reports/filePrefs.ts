/*
 * Describes the preferences for files: a sample record, the columns with their kinds, and the
 * rules on access, defaults and required fields that their tables have in common.
 */
import type { FilePref } from '#contract/Reports'
import { isStaff } from '../server/who'
import { ownOrganization } from '../tables/table'

/**
 * Serves both the sample and the defaults, so a change here affects both.
 */
const usual = { Delimiter: ',', HasHeaderRow: true, MemberColumn: 'Employee ID', IsActive: true }

export const sampleFilePref = (FileNamePattern: string): FilePref => ({
  EmployerID: 1,
  FileNamePattern,
  NotifyEmail: 'admin@example.com',
  ...usual,
})

export const filePrefColumns = {
  EmployerID: 'shown',
  FileNamePattern: 'text',
  Delimiter: 'text',
  HasHeaderRow: 'flag',
  MemberColumn: 'text',
  NotifyEmail: 'text',
  IsActive: 'flag',
} as const

/** What the tables of file preferences share. The sandbox keeps them, and syncs nothing. */
export const filePrefRules = {
  mayRead: isStaff,
  mayWrite: isStaff,
  scope: ownOrganization,
  defaults: () => usual,
  required: ['FileNamePattern' as const],
}
